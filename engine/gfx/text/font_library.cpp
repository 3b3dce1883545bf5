#include "engine/core/log.h"
#include "engine/gfx/text/font.h"

namespace engine {

struct FontLibrary::Entry {
    std::string name;
    std::string files[4];  // normal, bold, italic, both
    bool isLoaded = false;
    FontFamily family;
};

const std::shared_ptr<FontFace>& FontFamily::Face(bool isBold, bool isItalic) const {
    return isBold ? (isItalic ? boldItalic : bold) : (isItalic ? italic : normal);
}

FontLibrary& FontLibrary::Self() {
    static FontLibrary library;
    return library;
}

FontLibrary::FontLibrary() {
    Add("Inter", "Inter-Regular.otf", "Inter-SemiBold.otf", "Inter-Italic.otf", "Inter-SemiBoldItalic.otf");
    Add("InterMedium", "Inter-Medium.otf", "Inter-SemiBold.otf", "Inter-MediumItalic.otf", "Inter-SemiBoldItalic.otf");
    Add("InterSemiBold", "Inter-SemiBold.otf", "Inter-SemiBold.otf", "Inter-MediumItalic.otf",
        "Inter-SemiBoldItalic.otf");
    // Headings lean forward: both styles that a heading asks for are the slanted face.
    Add("RobotoCondensed", "RobotoCondensed-Bold.ttf", "RobotoCondensed-BoldItalic.ttf",
        "RobotoCondensed-BoldItalic.ttf", "RobotoCondensed-BoldItalic.ttf");
    Add("Icons", "materialdesignicons-webfont.ttf");
    Add("Japanese", "MotoyaLCedar.ttf");
    Add("Emoji", "Symbola.ttf");
}

void FontLibrary::SetFolder(std::string folder) {
    m_folder = std::move(folder);
    for (const auto& entry : m_entries) entry->isLoaded = false;
}

void FontLibrary::Add(std::string_view name, std::string_view normal, std::string_view bold, std::string_view italic,
                      std::string_view boldItalic) {
    auto entry = std::make_unique<Entry>();
    entry->name = name;
    entry->files[0] = normal;
    entry->files[1] = bold;
    entry->files[2] = italic;
    entry->files[3] = boldItalic;
    for (auto& known : m_entries)
        if (known->name == name) {
            known = std::move(entry);
            return;
        }
    m_entries.push_back(std::move(entry));
}

std::shared_ptr<FontFace> FontLibrary::LoadFace(const std::string& file) {
    const std::string path = m_folder + "/" + file;
    for (const std::shared_ptr<FontFace>& face : m_faces)
        if (face->Path() == path) return face;
    std::shared_ptr<FontFace> face = FontFace::Load(path);
    if (face) m_faces.push_back(face);
    return face;
}

const FontFamily& FontLibrary::Find(std::string_view name) {
    Entry* entry = nullptr;
    for (const auto& known : m_entries)
        if (known->name == name) entry = known.get();
    if (!entry) {
        LogError("There is no font \"" + std::string(name) + "\"");
        Add(name, "Inter-Regular.otf", "Inter-SemiBold.otf", "Inter-Italic.otf", "Inter-SemiBoldItalic.otf");
        entry = m_entries.back().get();
    }
    if (!entry->isLoaded) {
        entry->isLoaded = true;
        FontFamily& family = entry->family;
        family = {};
        family.normal = LoadFace(entry->files[0]);
        const auto load = [&](const std::string& file, const std::shared_ptr<FontFace>& otherwise) {
            const std::shared_ptr<FontFace> face = file.empty() ? nullptr : LoadFace(file);
            return face ? face : otherwise;
        };
        family.bold = load(entry->files[1], family.normal);
        family.italic = load(entry->files[2], family.normal);
        family.boldItalic = load(entry->files[3], family.bold);
    }
    return entry->family;
}

FontFace& FontLibrary::FaceWith(char32_t character, FontFace& wanted) {
    if (wanted.Has(character)) return wanted;
    for (const char* name : {"Inter", "Japanese", "Emoji"})
        if (FontFace* face = Find(name).normal.get(); face && face->Has(character)) return *face;
    return wanted;
}
const std::shared_ptr<FontFace>& FontLibrary::Icons() {
    return Find("Icons").normal;
}

}  // namespace engine
