#include "engine/ui/panels/panels.h"

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/ui/panels/panel_builder.h"

namespace engine {

Panels::Panels() {
    AddStandardElements(*this);
}

Panels& Panels::Self() {
    static Panels panels;
    return panels;
}

void Panels::SetFolder(std::string folder) {
    m_folder = std::move(folder);
    m_files.clear();
}

std::vector<std::string> Panels::Names() const {
    std::vector<std::string> names;
    for (const std::string& path : ListFiles(m_folder, "*.xml")) names.push_back(FileStem(path));
    return names;
}

// A file is read once; one that is broken or missing is reported once.
std::shared_ptr<const Panels::File> Panels::Read(std::string_view name) {
    if (auto found = m_files.find(name); found != m_files.end()) return found->second;
    auto file = std::make_shared<File>();
    file->path = JoinPath(m_folder, std::string(name) + ".xml");
    const FileBytes read = ReadFile(file->path);
    file->text = read.bytes;
    if (!IsPlainName(name) || file->text.empty()) {
        ++m_errorCount;
        LogError("There is no panel " + file->path);
        file = nullptr;
    } else if (const auto parsed = file->document.load_buffer(file->text.data(), file->text.size()); !parsed) {
        Report(*file, parsed.offset, parsed.description());
        file = nullptr;
    }
    return m_files[std::string(name)] = file;
}

void Panels::Report(const File& file, std::ptrdiff_t offset, const std::string& complaint) {
    ++m_errorCount;
    const auto end = file.text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ssize(file.text));
    const auto line = 1 + std::count(file.text.begin(), end, '\n');
    LogError(file.path + ":" + std::to_string(line) + ": " + complaint);
}

std::shared_ptr<const Template> Panels::FindTemplate(std::string_view name) {
    const size_t slash = name.find('/');
    const auto file = Read(name.substr(0, slash));
    if (!file) return nullptr;
    if (slash == std::string_view::npos) return std::make_shared<PanelTemplate>(file, file->Root());
    const pugi::xml_node inside = file->FindTemplate(name.substr(slash + 1));
    if (inside) return std::make_shared<PanelTemplate>(file, inside);
    Report(*file, 0, "has no template \"" + std::string(name.substr(slash + 1)) + "\"");
    return nullptr;
}

Object* Panels::Load(std::string_view name, Object& parent) {
    const auto panel = FindTemplate(name);
    return panel ? Instantiate(*panel, parent) : nullptr;
}

bool Panels::BuildInto(std::string_view name, Object& root) {
    const auto file = Read(name);
    if (file) PanelBuilder(*this, file).Fill(root, file->Root());
    return file != nullptr;
}

void Panels::SetElement(std::string_view name, Builder builder) {
    m_elements[std::string(name)] = std::move(builder);
}

Panels::Builder Panels::GetElement(std::string_view name) const {
    const auto found = m_elements.find(name);
    return found == m_elements.end() ? Builder() : found->second;
}

void Panels::SetAttribute(std::string_view name, Builder apply) {
    m_attributes[std::string(name)] = std::move(apply);
}

void Panels::SetTexts(std::function<std::string(const std::string&)> find) {
    m_findText = std::move(find);
    RefreshTexts();
}

std::string Panels::FindText(const std::string& key) const {
    return m_findText ? m_findText(key) : "[" + key + "]";
}

void Panels::RefreshTexts() {
    ++m_language;
    std::vector<Ref<KeyedTexts>> shown;  // what refreshes may make others appear or go
    for (KeyedTexts* texts : m_keyedTexts) shown.emplace_back(texts);
    for (const auto& texts : shown)
        if (texts) texts->Refresh();
}

void KeyedTexts::Refresh() {
    if (std::exchange(m_language, Panels::Self().m_language) == Panels::Self().m_language) return;
    const Ref<KeyedTexts> self = this;
    for (size_t i = 0; self && i < m_shows.size(); ++i) m_shows[i]();
}

void KeyedTexts::OnEnable() {
    Panels::Self().m_keyedTexts.insert(this);
    Refresh();
}

}  // namespace engine
