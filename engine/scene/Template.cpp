/*
 * Turns content into a template's tree in two steps. Outline makes the objects and components;
 * Read then walks the same JSON again and fills in their fields. Read pairs children by index and
 * components by type and order, so both walks must go through the lists alike. Since the root is
 * marked as a template's, nothing in the tree becomes active.
 */
#include "engine/scene/Template.h"

namespace Engine {
namespace {

std::span<const JsonValue> ListedIn(const JsonValue& object, std::string_view key) {
  const JsonValue* list = object.Find(key);
  return list ? list->Items() : std::span<const JsonValue>();
}

/// How an error calls a child: by its name, or else by its number.
std::string PlaceOfChild(const JsonValue& child, size_t index) {
  const JsonValue* name = child.IsObject() ? child.Find("name") : nullptr;
  return name && name->IsString() ? name->AsString() : "children[" + std::to_string(index) + "]";
}

/// The UI's rectangle reads four keys more, and any of them asks for it.
const Type& ChooseTransformFor(const JsonValue& object) {
  const bool isRectangle = object.Find("anchor") || object.Find("pivot") || object.Find("size") || object.Find("inset");
  return isRectangle ? *Type::Find("RectTransform") : TypeOf<Transform>();
}

}  // namespace

void Template::Outline(const JsonValue& json) {
  _root = new SceneObject;
  _root->_isTemplateRoot = true;
  // "UI/Box" gives "Box"; without a slash, rfind answers npos, which plus one wraps to 0, and the
  // whole name stays. A "name" in the content replaces it.
  _root->_name = GetName().substr(GetName().rfind('/') + 1);
  OutlineObject(*_root, json);
}

void Template::OutlineObject(SceneObject& object, const JsonValue& json) {
  // Comes first, as the list of components must begin with the transform.
  object.Attach(ChooseTransformFor(json));
  if (const JsonValue* name = json.Find("name"))
    ContentReader::Within("name", [&] { object._name = name->AsString(); });

  size_t index = 0;
  for (const JsonValue& component : ListedIn(json, "components")) {
    ContentReader::Within("components[" + std::to_string(index++) + "]",
                          [&] { object.Attach(ContentReader::ReadClass(component)); });
  }

  for (const JsonValue& written : ListedIn(json, "children")) {
    const std::string place = PlaceOfChild(written, object._children.size());
    auto* child = new SceneObject;
    child->Join(&object);
    ContentReader::Within(place, [&] { OutlineObject(*child, written); });
  }
}

void Template::Read(const JsonValue& json, ContentReader& reader) { ReadObject(*_root, json, reader); }

void Template::ReadObject(SceneObject& object, const JsonValue& json, ContentReader& reader) {
  ContentReader::Scope scope(reader, object);
  reader.ReadFields(object, json,
                    {"guid", "at", "turn", "scale", "anchor", "pivot", "size", "inset", "components", "children"});
  // ReadFields fills the field itself, past the setter; setting the layer to its own value applies
  // the range check, and an error then names the key.
  reader.Within("layer", [&] { object.SetLayer(object._layer); });
  ReadComponents(object, json, reader);
  object._transform->ReadPlace(json, reader);

  const std::span<const JsonValue> children = ListedIn(json, "children");
  for (size_t i = 0; i < children.size(); ++i) {
    reader.Within(PlaceOfChild(children[i], i), [&] { ReadObject(*object._children[i], children[i], reader); });
  }
}

void Template::ReadComponents(SceneObject& object, const JsonValue& json, ContentReader& reader) {
  auto next = object._components.begin() + 1;
  for (const JsonValue& written : ListedIn(json, "components")) {
    const Type& type = reader.ReadClass(written);
    // A transform may be listed too, but it stands at the front and not in its written place. With
    // A, RectTransform, B the object holds the transform, A, B: A takes the next slot,
    // RectTransform doesn't match B and goes to the transform, and B takes its slot.
    const bool isNext = next != object._components.end() && (*next)->_type == &type;
    Component& component = isNext ? **next++ : *object._transform;
    reader.Within(type.GetName(), [&] {
      reader.ReadFields(component, written);
      component.FieldsChanged();
    });
  }
}

void Template::Unload() {
  if (_root) _root->End();
  Asset::Unload();
}

Object* Template::FindStandIn(const Test& isWanted) {
  return isWanted(*_root) ? _root.Get() : _root->FindStandIn(isWanted);
}

REGISTER(Template)

}  // namespace Engine
