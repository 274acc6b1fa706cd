// Templates: node trees as XML, for layouts, models and scenes.
//
//     <node name="Boot" position="0 1 0" layer="GUI" active="false">
//         <Game speed="3" target="Child/Button"/>     a component, by the name of its class, with its declared fields
//         <label name="Title" text="Hello"/>          a kind of child: a node that comes with components
//     </node>
//
// repeat="3" on a child makes three of it, named NAME1 to NAME3.
//
// What several templates share stands in a file of its own:
//
//     <use part="Prefabs/UI/Parts/Window" title="shop" width="900">…</use>
//
// stands for the root of that file, where {title} is "shop", {height=600} is 600 since nothing else was said, and to
// which the children of <use> are added. Attributes that the file has no word for are taken as on any element. Parts in
// some folders are elements by themselves: <Window title="shop">…</Window>.
//
// A mistake costs what it stands in, with one line that names file and line; the rest of the tree is made.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/Declaration.h"
#include "engine/Node.h"

namespace engine {

/// Makes <element> a kind of node: it gets these components, and its attributes go to the first that declares them.
void RegisterElement(std::string element, std::initializer_list<const ComponentType*> components);

/// Lets an attribute bring the component that declares it to any node.
void RegisterAttribute(std::string attribute, const ComponentType& component);

/// Makes the name of each file in that folder of content/ an element that stands for the part.
void RegisterParts(std::string folder);

/// Reads content/PATH.xml into a new child of `parent`, named after the file; nothing when it is missing or no XML.
Ref<Node> ReadTemplate(const std::string& path, Node& parent);

}  // namespace engine
