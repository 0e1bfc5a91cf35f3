// One element of a layout file, while a template is made from it.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// Mistakes in the files, each with its file and line.
using LayoutProblems = std::vector<std::string>;

struct LayoutNode
{
    std::string tag;
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<LayoutNode> children;
    std::string place; // file and line, such as "ui/Popup/PanelPopupOk.xml:12"
    // Whether this element receives further children. An archetype is a ready-made element; a layout that uses it can
    // write children into it, and they are added to the archetype's element with this mark.
    bool takesContent = false;

    /// Returns the attribute's value; null if there is no such attribute.
    const std::string* Find(std::string_view attribute) const;
    std::string Get(std::string_view attribute, std::string_view otherwise = {}) const;
    void Set(std::string_view attribute, std::string value);
    std::string Name() const { return Get("name"); }
    /// Tags of component classes begin with a capital letter; they add to the element around them.
    bool IsComponent() const { return !tag.empty() && tag[0] >= 'A' && tag[0] <= 'Z'; }
    /// Finds an element by name, this one included; null if there is none.
    LayoutNode* FindNamed(std::string_view name);
    /// Returns the element to which children from outside are added: the innermost one below this element that has
    /// `takesContent`, or this element if none has it.
    LayoutNode& ContentPlace();

    /// Whether a list such as "labelInfo buttonClose" holds the name.
    static bool IsListed(std::string_view names, std::string_view name);

    void Report(LayoutProblems& problems, std::string_view what) const;
};
