#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/ui/panels/element.h"

namespace engine {

// Panels and cells from the files in data/ui, one a panel, one element an object:
//
//     <panel name="StoreInbox" component="StoreInboxBehaviour" anchors="stretch">
//       <label  name="title"    text="@INBOX_TITLE" style="header1" anchors="top" height="64"/>
//       <list   name="requests" anchors="stretch" margins="0 64 0 80" spacing="8"/>
//       <button name="accept"   text="@ACCEPT" style="primary" anchors="bottom-right"/>
//       <template name="row"> … </template>
//     </panel>
//
// Every mistake in a file is an error in the log, with its line; README.md beside the files lists all attributes.
class Panels {
public:
    static Panels& Self();

    // Builds data/ui/NAME.xml, or the template "NAME/row" of it, below `parent`. Null when there is none.
    Object* Load(std::string_view name, Object& parent);
    template <class T>
    T* Load(std::string_view name, Object& parent) {
        Object* object = Load(name, parent);
        return object ? object->Get<T>() : nullptr;
    }
    std::shared_ptr<const Template> FindTemplate(std::string_view name);
    std::vector<std::string> Names() const;  // of all files

    // What an element name makes. A later one replaces an earlier one: `button` can become a class of the application.
    using Builder = std::function<void(Element&)>;
    void SetElement(std::string_view name, Builder builder);
    // An attribute that any element may have: called after the element was built.
    void SetAttribute(std::string_view name, Builder apply);
    // What component="NAME" adds.
    template <class T>
    void AddComponent(std::string_view name) {
        SetComponent(name, [](Object& object) -> Component* { return object.Add<T>(); });
    }
    void SetComponent(std::string_view name, std::function<Component*(Object&)> add);

    // Looks up the texts that panels name as "@KEY"; without one the key itself shows.
    void SetTexts(std::function<std::string(const std::string& key)> find);
    void RefreshTexts();  // after a change of language

    void SetFolder(std::string folder);
    int ErrorCount() const { return m_errorCount; }  // so far

private:
    friend class Element;
    friend class PanelBuilder;
    friend class KeyedTexts;
    Panels();
    struct File;
    std::shared_ptr<const File> Read(const std::string& name);

    std::string m_folder = "data/ui";
    std::map<std::string, std::shared_ptr<const File>, std::less<>> m_files;
    std::map<std::string, Builder, std::less<>> m_elements, m_attributes;
    std::map<std::string, std::function<Component*(Object&)>, std::less<>> m_components;
    std::function<std::string(const std::string&)> m_findText;
    std::vector<class KeyedTexts*> m_keyedTexts;
    unsigned m_language = 1;
    int m_errorCount = 0;
};

}  // namespace engine
