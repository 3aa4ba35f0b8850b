/*
 * Flattens a prop's tree into a list, depth first, with an object's components before those of its
 * children. Searches then run over that list and compare classes with IsKindOf. The list points
 * into the document, so adding or removing components or children there makes it stale.
 */
#include "tools/bake/authoring/PropMembers.h"

#include <algorithm>
#include <map>
#include <set>

#include "tools/bake/Document.h"
#include "tools/bake/authoring/Classes.h"

namespace Bake {

using Engine::JsonValue;

bool PropMembers::Member::Is(std::string_view base) const { return IsKindOf(*Component, base); }

bool PropMembers::Member::IsAtOrBelow(std::string_view objectName) const {
  // The slashes at both ends make only whole names match: "Front/Leaf" is below "Front", but
  // "Frontier" is not.
  return ("/" + Path + "/").find("/" + std::string(objectName) + "/") != std::string::npos;
}

PropMembers::PropMembers(JsonValue& object, const std::string& place, const std::string& name)
    : _place(place), _name(name) {
  Add(object, "", {}, name);
}

bool PropMembers::IsProp(const JsonValue& object) {
  return std::ranges::any_of(ItemsOfMember(object, "components"),
                             [](const JsonValue& component) { return IsKindOf(component, "PropComponent"); });
}

void PropMembers::Add(JsonValue& object, const std::string& path, Engine::Vector3 at, std::string firstPath) {
  if (const std::string was = TextOfMember(object, "was"); !was.empty()) {
    // On the prop's own object "was" replaces the name that all first paths begin with. Below, it
    // is a whole path from the prop: "Bulb" on "Arm/Bulb" in "Lamp" gives "Lamp/Bulb".
    firstPath = path.empty() ? _name = was : BelowPlace(_name, was);
  }

  std::map<std::string, int> counts;
  for (JsonValue& component : ItemsOfMember(object, "components")) {
    const std::string className = TextOfMember(component, "is");
    const int number = ++counts[className];
    const std::string reference =
        "#/" + BelowPlace(_place, path) + ":" + className + (number > 1 ? " " + std::to_string(number) : "");
    _members.push_back({&component, &object, path, at, firstPath, reference, number});
  }

  // The empty name is taken from the start, so even a single child without a name is ambiguous.
  std::set<std::string> names = {""};
  for (JsonValue& child : ItemsOfMember(object, "children")) {
    const std::string name = TextOfMember(child, "name");
    if (!names.insert(name).second) _ambiguousPath = BelowPlace(path, name.empty() ? "children" : name);
    if (!IsProp(child)) Add(child, BelowPlace(path, name), at + ReadPlace(child), BelowPlace(firstPath, name));
  }
}

std::vector<PropMembers::Member> PropMembers::FindAll(std::string_view base) const {
  std::vector<Member> found;
  for (const Member& member : _members) {
    if (member.Is(base)) found.push_back(member);
  }
  return found;
}

const PropMembers::Member* PropMembers::Find(std::string_view base) const {
  const auto found = std::ranges::find_if(_members, [base](const Member& member) { return member.Is(base); });
  return found == _members.end() ? nullptr : &*found;
}

}  // namespace Bake
