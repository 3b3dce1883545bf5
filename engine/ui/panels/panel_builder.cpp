#include "engine/ui/panels/panel_builder.h"

#include "engine/core/fields.h"
#include "engine/core/files/files.h"
#include "engine/core/records/named_enum.h"
#include "engine/core/text/text.h"
#include "engine/ui/theme.h"

namespace engine {

// Gives the fields of a component what the file has for them.
class ComponentBinder : public FieldBinder {
public:
    ComponentBinder(Element& element, const std::string& component)
        : m_element(element), m_component(component), m_without(Split(element.Text("without"), " ")) {}
    bool IsComplete() const { return m_isComplete; }

protected:
    void BindPart(std::string_view name, const Assign& assign) override {
        Object* part = m_element.GetObject().FindDeep(name);
        if (!part) return Miss(name, "there is no");
        if (!assign(*part)) Miss(name, "of another kind is");
    }
    void BindParts(std::string_view name, const Assign& assign) override {
        int count = 0;
        while (Object* part = m_element.GetObject().FindDeep(std::string(name) + std::to_string(count + 1))) {
            if (!assign(*part)) return Miss(part->Name(), "of another kind is");
            ++count;
        }
        if (count == 0) Miss(std::string(name) + "1", "there is no");
    }
    void BindTemplate(std::string_view name, std::shared_ptr<const Template>& field) override {
        const std::string wanted = m_element.Text(name, name);
        field = m_element.m_builder.FindTemplate(wanted);
        if (!field) Miss(wanted, "there is no template");
    }
    void BindMember(std::string_view name, int& value, const EnumNames& names) override {
        const char* text = m_element.Take(name);
        if (!text) return;
        const auto member = names.Find(text);
        if (member)
            value = *member;
        else
            m_element.Fail(std::string(name) + " has no member \"" + text + "\"");
    }
    void BindSetting(std::string_view name, bool& value) override { value = m_element.Flag(name, value); }
    void BindSetting(std::string_view name, int& value) override { value = m_element.Whole(name, value); }
    void BindSetting(std::string_view name, float& value) override { value = m_element.Number(name, value); }
    void BindSetting(std::string_view name, std::string& value) override { value = m_element.Text(name, value); }
    void BindSetting(std::string_view name, Colour& value) override { value = m_element.GetColour(name, value); }

private:
    // without="tags counter" says that a panel lacks these parts on purpose.
    void Miss(std::string_view name, const char* what) {
        if (std::find(m_without.begin(), m_without.end(), name) != m_without.end()) return;
        m_element.Fail(std::string(what) + " \"" + std::string(name) + "\" for " + m_component);
        m_isComplete = false;
    }
    Element& m_element;
    const std::string& m_component;
    std::vector<std::string> m_without;
    bool m_isComplete = true;
};

pugi::xml_node Panels::File::FindTemplate(std::string_view name) const {
    const pugi::xml_node found = Root().find_node([&](const pugi::xml_node& node) {
        return std::string_view(node.name()) == "template" && name == node.attribute("name").value();
    });
    return found.first_child();
}

Object* PanelTemplate::Build(Object& parent) const {
    return PanelBuilder(Panels::Self(), m_file).Build(m_node, parent, true);
}

void PanelBuilder::Fail(pugi::xml_node node, const std::string& complaint) const {
    m_panels.Report(*m_file, node.offset_debug(), complaint);
}

std::shared_ptr<const Template> PanelBuilder::FindTemplate(const std::string& name) const {
    if (const pugi::xml_node inside = m_file->FindTemplate(name))
        return std::make_shared<PanelTemplate>(m_file, inside);
    const size_t slash = name.find('/');
    if (!FileExists(JoinPath(m_panels.m_folder, name.substr(0, slash) + ".xml"))) return nullptr;
    return m_panels.FindTemplate(name);
}

Object* PanelBuilder::Build(pugi::xml_node node, Object& parent, bool isRoot, pugi::xml_node outer) {
    const std::string_view kind = node.name();
    if (kind == "include") {
        const auto file = m_panels.Read(node.attribute("file").value());
        Object* included = file ? PanelBuilder(m_panels, file).Build(file->Root(), parent, isRoot, node) : nullptr;
        if (!included) return nullptr;
        for (const pugi::xml_node& into : node.children("into")) {
            if (Object* place = included->FindDeep(into.attribute("name").value()))
                BuildChildren(into, *place);
            else
                Fail(into, "the included panel has no such place");
        }
        return included;
    }
    // The root wakes when all of it stands.
    const bool isActive = std::string_view(Element::Attributes{node, outer}.Find("active").value()) != "false";
    Object* object = parent.AddChild(node.name(), !isRoot && isActive);
    Fill(*object, node, outer);
    return object;
}

void PanelBuilder::Fill(Object& object, pugi::xml_node node, pugi::xml_node outer) {
    const std::string_view kind = node.name();
    const Element::Attributes attributes{node, outer};
    if (const pugi::xml_attribute name = attributes.Find("name")) object.SetName(name.value());
    object.AddRect();
    Element element(*this, attributes, object);
    element.m_taken = {"name", "active", "file", "component", "comment"};

    const auto builder = m_panels.m_elements.find(kind);
    if (builder != m_panels.m_elements.end())
        builder->second(element);
    else
        Fail(node, "there is no element <" + std::string(kind) + ">");
    PlaceElement(element);
    for (const auto& [attribute, apply] : m_panels.m_attributes)
        if (element.Has(attribute)) apply(element);
    BuildChildren(node, element.Inner());
    AddComponents(element);
    CheckAttributes(element);
}

void PanelBuilder::BuildChildren(pugi::xml_node node, Object& parent) {
    for (const pugi::xml_node& child : node.children())
        if (child.type() == pugi::node_element && std::string_view(child.name()) != "template")
            Build(child, parent, false);
}

// After the children: the component finds its parts by name.
void PanelBuilder::AddComponents(Element& element) {
    const pugi::xml_attribute names = element.m_attributes.Find("component");
    if (!names) return;
    for (const std::string& name : Split(names.value(), " ")) {
        const auto add = m_panels.m_components.find(name);
        if (add == m_panels.m_components.end()) {
            element.Fail("there is no component \"" + name + "\"");
            continue;
        }
        ComponentBinder binder(element, name);
        Component& component = *add->second(element.GetObject());
        component.BindParts(binder);
        component.BindFields(binder);
        if (!binder.IsComplete()) element.GetObject().DestroyComponent(component);  // before it wakes and uses the part
    }
}

void PanelBuilder::CheckAttributes(const Element& element) const {
    for (const pugi::xml_node& node : {element.m_attributes.outer, element.m_attributes.node})
        for (const pugi::xml_attribute& attribute : node.attributes())
            if (std::find(element.m_taken.begin(), element.m_taken.end(), attribute.name()) == element.m_taken.end())
                Fail(element.m_attributes.node,
                     "<" + std::string(element.Name()) + "> has no attribute \"" + attribute.name() + "\"");
}

}  // namespace engine
