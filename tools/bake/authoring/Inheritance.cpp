/*
 * Works out what an asset inherits by laying its own members over a copy of the asset that its
 * "from" names. Resolve goes one of two ways: templates pass through Merge, which pairs children
 * and components by name, other classes through MergeValue and ResolveInPlace. Both come to
 * Inherit for a "from", which calls Resolve in turn and keeps the result in _inherited. _underway
 * holds the paths that are being resolved, so that a circle ends in an error and not in endless
 * recursion. Rows must be given to Add before anything that inherits from them is resolved.
 */
#include "tools/bake/authoring/Inheritance.h"

#include <algorithm>

#include "tools/bake/BakeError.h"
#include "tools/bake/Document.h"

namespace Bake {

using Engine::JsonValue;

namespace {

/// Pairs the items of a list of changes with those of the inherited list: the n-th of a name with the n-th.
class ItemMatcher {
 public:
  /// `key` holds an item's name. Where the list's object inherits nothing, every item is new without saying so.
  ItemMatcher(JsonValue& inherited, std::string key, bool inherits)
      : _items(inherited.Items()), _key(std::move(key)), _inherits(inherits), _isMatched(_items.size()) {}

  bool IsNew(const JsonValue& change) const { return !_inherits || Says(change, "add", true); }

  /// The item that the change is for; an empty one when it is new. Null when the change removes it.
  JsonValue* Match(const JsonValue& change, const std::string& name, const std::string& file,
                   const std::string& place) {
    // Matched items are skipped, so two changes for "Light" get the first and the second inherited
    // "Light". The search ends at _isMatched.size(), so it doesn't find items that earlier changes
    // have added behind the inherited ones.
    size_t index = 0;
    while (index < _isMatched.size() && (_isMatched[index] || TextOfMember(_items[index], _key) != name)) ++index;
    // Without a name there is nothing to pair by, so such a change can only be a new item.
    const bool isInherited = index < _isMatched.size() && !name.empty();
    const std::string field = BelowPlace(place, name);

    if (Says(change, "remove", true)) {
      if (!isInherited) throw BakeError(file, field + ": remove: nothing of this name is inherited");
      // Items and flags lose the same index, which keeps them in step. A later change of this name
      // then gets the next item that bears it.
      _items.erase(_items.begin() + index);
      _isMatched.erase(_isMatched.begin() + index);
      return nullptr;
    }
    if (IsNew(change)) {
      // An object may have two components of a class, but references find its children by name.
      if (isInherited && _key == "name") throw BakeError(file, field + ": add: a child of this name is inherited");
      // Growing the list may move its items in memory, so a pointer from Match holds only until
      // the next call.
      return &_items.emplace_back(JsonValue::MakeObject());
    }
    if (!isInherited)
      throw BakeError(file, field + ": none is inherited; a new one says \"add\": true" + ListInherited());

    _isMatched[index] = true;
    return &_items[index];
  }

 private:
  std::string ListInherited() const {
    std::string names;
    for (size_t i = 0; i < _isMatched.size(); ++i) names += (i == 0 ? "" : ", ") + TextOfMember(_items[i], _key);
    return names.empty() ? "" : " (inherited: " + names + ")";
  }

  std::vector<JsonValue>& _items;
  std::string _key;
  bool _inherits;
  std::vector<bool> _isMatched;  // of the inherited items, which stay in front
};

bool IsListOfObjects(const JsonValue& value) {
  return value.IsArray() && std::ranges::all_of(value.Items(), &JsonValue::IsObject);
}

/// Makes the references that start at a template's root hold when that root becomes the object at `place` of another.
void MoveReferences(JsonValue& value, const std::string& place) {
  if (value.IsArray()) {
    for (JsonValue& item : value.Items()) MoveReferences(item, place);
  } else if (value.IsObject()) {
    for (JsonValue::Entry& entry : value.Entries()) MoveReferences(entry.Value, place);
  } else if (value.IsString() && value.AsString().starts_with("#/")) {
    const std::string target = value.AsString().substr(2);
    // With the place "Desk/Lamp", "#/Arm:Hinge" becomes "#/Desk/Lamp/Arm:Hinge". A component of
    // the root itself, "#/:Hinge", becomes "#/Desk/Lamp:Hinge", with no slash before the colon.
    value = "#/" + place + (target.empty() || target.starts_with(':') ? "" : "/") + target;
  }
}

}  // namespace

void Inheritance::Add(const std::string& path, JsonValue written, const std::string& file) {
  if (const auto [other, isNew] = _rows.try_emplace(path, std::move(written), file); !isNew) {
    throw BakeError(file, "'" + path + "' is also the name of " + other->second.second);
  }
}

bool Inheritance::Exists(const std::string& path) const {
  return _inherited.contains(path) || _rows.contains(path) || std::filesystem::exists(_root / (path + ".json"));
}

JsonValue Inheritance::Resolve(const std::string& path) {
  if (const auto known = _inherited.find(path); known != _inherited.end()) return known->second;

  const std::string file = path + ".json";
  const auto row = _rows.find(path);
  _underway.insert(path);
  JsonValue document =
      row != _rows.end() ? Resolve(row->second.first, row->second.second) : Resolve(ReadDocument(_root, file), file);
  _underway.erase(path);
  return document;
}

JsonValue Inheritance::Resolve(const JsonValue& written, const std::string& file) {
  const JsonValue* from = written.Find("from");
  JsonValue document = from ? Inherit(*from, file, "") : JsonValue::MakeObject();

  const std::string className = written.Find("is") ? TextOfMember(written, "is") : TextOfMember(document, "is");
  if (className.empty() || className == "Template") {
    document.Set("is", "Template");
    Merge(document, written, from != nullptr, file, "");
    // Merge passes over the "from" of a template or child, but not over one inside an entry, which
    // is worked out here.
    if (JsonValue* entry = document.Find("entry")) ResolveInPlace(*entry, file, "entry");
  } else {
    document.Set("is", className);
    MergeValue(document, written);
    // If "from" stayed, ResolveInPlace would inherit from it a second time.
    document.Remove("from");
    ResolveInPlace(document, file, "");
  }
  return document;
}

void Inheritance::ResolveInPlace(JsonValue& value, const std::string& file, const std::string& place) {
  if (value.IsArray()) {
    for (JsonValue& item : value.Items()) ResolveInPlace(item, file, place);
  }
  if (!value.IsObject()) return;

  // Inner values come first, so this record's own fields are worked out before they are laid over
  // what it inherits.
  for (JsonValue::Entry& entry : value.Entries()) ResolveInPlace(entry.Value, file, BelowPlace(place, entry.Key));

  // A record may have a field of that name, as a fade has; where it has none, the check finds a mistyped path.
  const std::string from = TextOfMember(value, "from");
  if (from.empty() || !Exists(from)) return;

  JsonValue inherited = Inherit(value.At("from"), file, place);
  value.Remove("from");
  MergeValue(inherited, value);
  value = std::move(inherited);
}

JsonValue Inheritance::Inherit(const JsonValue& from, const std::string& file, const std::string& place) {
  const std::string field = place.empty() ? "from: " : place + ": from: ";
  if (!from.IsString() || !Exists(from.AsString())) {
    throw BakeError(file, field + from.ToText() + " is no JSON asset");
  }
  if (_underway.contains(from.AsString())) throw BakeError(file, field + from.ToText() + " leads back to this file");

  auto known = _inherited.find(from.AsString());
  if (known == _inherited.end()) known = _inherited.emplace(from.AsString(), Resolve(from.AsString())).first;
  JsonValue inherited = known->second;
  // Only the copy loses these two; the asset in _inherited keeps them. PropMembers begins ids with
  // a prop's "was", so an heir that kept it would get the ids of the prop that it came from.
  inherited.Remove("guid");
  inherited.Remove("was");
  return inherited;
}

void Inheritance::Merge(JsonValue& object, const JsonValue& changes, bool inherits, const std::string& file,
                        const std::string& place) {
  for (const JsonValue::Entry& entry : changes.Entries()) {
    if (entry.Key == "from" || entry.Key == "add") continue;

    JsonValue* found = object.Find(entry.Key);
    // A missing member starts as an empty array, which IsListOfObjects accepts. New lists of
    // children and components thus go through the same matching, which works out each child's
    // "from" and drops the "add" marks.
    JsonValue& member = found ? *found : object.Set(entry.Key, JsonValue::MakeArray());
    const bool areLists = IsListOfObjects(member) && IsListOfObjects(entry.Value);
    if (areLists && entry.Key == "children") {
      MergeChildren(member, entry.Value, inherits, file, place);
    } else if (areLists && entry.Key == "components") {
      ItemMatcher components(member, "is", inherits);
      for (const JsonValue& change : entry.Value.Items()) {
        JsonValue* component = components.Match(change, TextOfMember(change, "is"), file, place);
        if (!component) continue;
        MergeValue(*component, change);
        component->Remove("add");
      }
    } else if (entry.Key == "entry" && member.IsObject() && entry.Value.IsObject()) {
      // An entry that becomes a pet's keeps what its kind has said.
      if (const JsonValue* className = entry.Value.Find("is")) member.Set("is", *className);
      MergeValue(member, entry.Value);
    } else {
      MergeValue(member, entry.Value);
    }
  }
}

void Inheritance::MergeChildren(JsonValue& children, const JsonValue& changes, bool inherits, const std::string& file,
                                const std::string& place) {
  ItemMatcher matcher(children, "name", inherits);
  for (const JsonValue& change : changes.Items()) {
    std::string name = TextOfMember(change, "name");
    const JsonValue* from = change.Find("from");
    JsonValue start = from ? Inherit(*from, file, BelowPlace(place, name)) : JsonValue();
    if (from && name.empty()) name = TextOfMember(start, "name");
    // The last resort is the end of the path: "props/Lamp" gives "Lamp". A path without a slash is
    // taken whole, since npos + 1 is 0.
    if (from && name.empty()) name = from->AsString().substr(from->AsString().rfind('/') + 1);

    JsonValue* child = matcher.Match(change, name, file, place);
    if (!child) continue;

    if (from) {
      *child = std::move(start);
      // References are moved before the changes are merged in: those in `start` count from the
      // other template's root, but those in `change` already count from this one's.
      MoveReferences(*child, BelowPlace(place, name));
      child->Remove("is");
      child->Set("name", name);
    }
    // A new child without "from" has nothing to inherit, so everything below it counts as new
    // without saying "add". With "from", its changes must match what `start` brought.
    Merge(*child, change, from || !matcher.IsNew(change), file, BelowPlace(place, name));
  }
}

}  // namespace Bake
