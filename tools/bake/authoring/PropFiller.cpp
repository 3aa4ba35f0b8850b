/*
 * Goes down the tree of a template and completes each object that has a PropComponent, gathering
 * the ids for saved worlds on the way. Each such prop gets a PropFiller, whose PropMembers lists
 * the components up to the next prop inside; the recursion then treats that inner prop by itself.
 * Values mostly go in through Offer, which lets a written field win. Members that only serve
 * authoring, such as "id", "entry" and "was", are removed once they have been read.
 */
#include "tools/bake/authoring/PropFiller.h"

#include <algorithm>
#include <set>

#include "tools/bake/BakeError.h"
#include "tools/bake/Document.h"
#include "tools/bake/authoring/Classes.h"
#include "tools/bake/authoring/PropMembers.h"

namespace Bake {

using Engine::JsonValue;

namespace {

struct FilledField {
  const char* Name;
  const char* Class;
};

/// Of PropTags: each lists all of its class.
constexpr FilledField TagLists[] = {
    {"_all", "PropTag"},
    {"_surfaceRelativeRendererSortOrders", "SurfaceRelativeRendererSortOrderComponent"},
    {"_relativeRendererSortOrders", "RelativeRendererSortOrderComponent"},
    {"_propParents", "PropParent"},
    {"_raycastTargets", "RaycastTarget"},
};

/// Of PropComponent: each names the first of its class.
constexpr FilledField CachedReferences[] = {
    {"_orderableComponent", "OrderableComponent"},
    {"_movableComponent", "MovableComponent"},
    {"_characterPropComponent", "CharacterPropComponent"},
    {"_wardrobePropComponent", "WardrobePropComponent"},
    {"_foodPropComponent", "FoodPropComponent"},
    {"_characterCustomizationComponent", "CharacterCustomizationComponent"},
    {"_mapComponent", "MapComponent"},
    {"_characterTrayComponent", "CharacterTrayComponent"},
    {"_maskedPropComponent", "MaskedBehaviour"},
    {"_lightingBehaviour", "LightingBehaviour"},
    {"_defaultSurfaceAttachPoint", "SurfaceAttachPointComponent"},
    {"_gravityComponent", "GravityComponent"},
    {"_outlineMaterialSetter", "PropOutlineMaterialSetter"},
};

/// The tags that a SavedProp names by their ids.
constexpr const char* ClassesSavedById[] = {
    "PropParent",      "SurfaceAttachPointComponent",      "StateMachineComponent",          "PropColorComponent",
    "LiquidComponent", "BuilderPaintableSurfaceComponent", "InterSceneTransporterComponent",
};

// Works on one prop, which must have a PropComponent: the constructor uses the result of Find
// without a test, so callers ask PropMembers::IsProp first. It holds pointers into the document
// and a reference to the file name, so both must outlive it, and no component or child may be
// added or removed meanwhile.
class PropFiller {
 public:
  PropFiller(JsonValue& object, const std::string& place, const std::string& name, const std::string& file)
      : _members(object, place, name), _prop(*_members.Find("PropComponent")->Component), _file(file) {}

  void Fill(std::vector<std::string>& savedIds) {
    // References and ids are built from paths, so two siblings of one name would share them. This
    // is checked before anything is written.
    if (!_members.GetAmbiguousPath().empty()) {
      throw BakeError(_file, _members.GetAmbiguousPath() + ": each child in a prop needs a name of its own");
    }
    FillTagIds(savedIds);
    FillStateIds(savedIds);
    FillProp();
    FillFaces();
    FillSurfaceLists();
  }

  void SetEntry(JsonValue entry) { Offer(_prop, "_propCatalogEntry", std::move(entry)); }

 private:
  using Member = PropMembers::Member;

  // Answers the field as it now stands, written or offered, so that callers such as OfferId go on
  // with the value that counts.
  static JsonValue& Offer(JsonValue& record, std::string_view field, JsonValue value) {
    JsonValue* written = FindField(record, field);
    return written ? *written : record.Set(field, std::move(value));
  }

  template <class Test>
  JsonValue ListReferences(std::string_view base, Test isWanted) const {
    JsonValue list = JsonValue::MakeArray();
    for (const Member& member : _members.FindAll(base)) {
      if (isWanted(member)) list.Items().emplace_back(member.Reference);
    }
    return list;
  }

  JsonValue ListReferences(std::string_view base) const {
    return ListReferences(base, [](const Member&) { return true; });
  }

  [[noreturn]] void Fail(const Member& member, const std::string& reason) const {
    throw BakeError(_file, BelowPlace(member.Path, TextOfMember(*member.Component, "is")) + ": id: " + reason);
  }

  std::string OfferId(const Member& member, const std::string& usual) const {
    const JsonValue& id = Offer(*member.Component, "_id", usual);
    if (!id.IsString()) Fail(member, "a text is needed");
    return id.AsString();
  }

  void FillTagIds(std::vector<std::string>& savedIds) {
    std::set<std::string> ids;
    for (const Member& tag : _members.FindAll("PropTag")) {
      // A PropTag on the child "Bulb" of the prop "Lamp" gets "Lamp/Bulb:PropTag". The id has no
      // number, so a second tag of the same class on that object collides unless it has an "_id"
      // of its own. FirstPath keeps the id the same after a rename that is noted in "was".
      const std::string id = OfferId(tag, tag.FirstPath + ":" + TextOfMember(*tag.Component, "is"));
      if (!ids.insert(id).second) Fail(tag, "\"" + id + "\" is taken; a second tag of a class names its own");
      if (std::ranges::any_of(ClassesSavedById, [&](const char* base) { return tag.Is(base); })) savedIds.push_back(id);
    }
  }

  /// A state is saved under its machine's id, so the path of its object is enough.
  void FillStateIds(std::vector<std::string>& savedIds) {
    for (const Member& state : _members.FindAll("StateComponent")) {
      if (!HasField(*state.Component, "_id")) continue;  // a screen's state has the same name

      // For "Door/Wing/Open" the usual id is "Wing/Open" and "Door=Wing/Open" is saved. On the
      // prop's own object there is no slash, and both cuts give the whole text: "Door=Door".
      const size_t slash = state.FirstPath.find('/');
      const std::string id = OfferId(state, state.FirstPath.substr(slash + 1));
      savedIds.push_back(state.FirstPath.substr(0, slash) + "=" + id);
    }
  }

  void FillProp() {
    // Where "_tags" is written only in part, the lists in it stay and the others are added. A list
    // with no members is still stored, as an empty array.
    JsonValue& tags = Offer(_prop, "_tags", JsonValue::MakeObject());
    for (const FilledField& list : TagLists) Offer(tags, list.Name, ListReferences(list.Class));

    for (const FilledField& cached : CachedReferences) {
      const Member* first = _members.Find(cached.Class);
      // Which of these fields there are depends on the class of the prop's component, so each one
      // is looked up before it is offered.
      if (first && HasField(_prop, cached.Name)) Offer(_prop, cached.Name, first->Reference);
    }
    if (const char* holder = "WardrobePropHolderTouchLogicComponent"; _members.Find(holder)) {
      Offer(_prop, "_wardrobePropHolderTouchLogicComponents", ListReferences(holder));
    }
  }

  /// A renderer is on no face when it has an order of its own, or something on its object gives it one.
  bool IsOnAFace(const Member& renderer) const {
    const auto givesOrder = [](const JsonValue& component) {
      return IsKindOf(component, "RelativeRendererSortOrderComponent") ||
             IsKindOf(component, "SurfaceRelativeRendererSortOrderComponent") ||
             IsKindOf(component, "PropOutlineMaterialSetter");
    };
    // Only components on the renderer's own object count; an order given further up the tree
    // doesn't take it off the faces. Sprite masks are left out as well.
    return !FindField(*renderer.Component, "_sortingOrder") && !renderer.Is("SpriteMask") &&
           std::ranges::none_of(ItemsOfMember(*renderer.Object, "components"), givesOrder);
  }

  void FillFaces() {
    const Member* orderable = _members.Find("OrderableComponent");
    if (!orderable) return;

    // One face that is written by hand may hold any renderer, which must not come on the other too.
    JsonValue& faces = *orderable->Component;
    if (FindField(faces, "_backFaceRenderers") || FindField(faces, "_frontFaceRenderers")) return;

    // The two passes ask the same question with opposite answers, so a renderer that belongs on a
    // face comes on exactly one: "Front/Leaf" on the front, "Pot/Leaf" on the back.
    for (const bool isFront : {false, true}) {
      const auto isWanted = [&](const Member& each) { return IsOnAFace(each) && each.IsAtOrBelow("Front") == isFront; };
      faces.Set(isFront ? "_frontFaceRenderers" : "_backFaceRenderers", ListReferences("Renderer", isWanted));
    }
  }

  static bool IsContainer(const Member& surface) {
    return surface.Is("SnapContainer") || surface.Is("RandomSnapContainer");
  }

  void FillSurfaceLists() {
    for (const Member& surface : _members.FindAll("PropParent")) {
      // Holds for direct children only. For the surface "Shelf", the point "Shelf/Slot" counts,
      // but "Shelf/Row/Slot" doesn't, as "Shelf" and "Slot" don't join to its path.
      const auto isChild = [&](const Member& point) {
        return point.Path == BelowPlace(surface.Path, TextOfMember(*point.Object, "name"));
      };
      if (IsContainer(surface)) Offer(*surface.Component, "_snapPoints", ListReferences("SnapPoint", isChild));
    }
    for (const Member& priority : _members.FindAll("PropParentsCustomSortPriority")) {
      // The order is that of the tree, with containers left out.
      Offer(*priority.Component, "_parentPriorityOrder", ListReferences("PropParent", std::not_fn(IsContainer)));
    }
  }

  PropMembers _members;
  JsonValue& _prop;
  const std::string& _file;
};

void FillInPropsBelow(JsonValue& object, const std::string& place, const std::string& usualName,
                      const std::string& file, std::vector<std::string>& savedIds) {
  if (PropMembers::IsProp(object)) {
    const std::string id = TextOfMember(object, "id");
    const std::string name = TextOfMember(object, "name");
    // A prop inside another gets no usual name from the recursion, so it goes by its "id" or its
    // object's name.
    const std::string goesBy = !id.empty() ? id : !name.empty() ? name : usualName;
    PropFiller filler(object, place, goesBy, file);
    filler.Fill(savedIds);

    // A row's entry is an asset of its own by now; any other is written in place.
    if (JsonValue* entry = object.Find("entry")) {
      // The entry takes the present name, even where "was" makes the tag ids begin with an earlier
      // one.
      if (entry->IsObject() && !FindField(*entry, "id")) entry->Set("id", goesBy);
      filler.SetEntry(*entry);
    }
    object.Remove("id");
    object.Remove("entry");
  }

  for (JsonValue& child : ItemsOfMember(object, "children")) {
    if (child.IsObject()) FillInPropsBelow(child, BelowPlace(place, TextOfMember(child, "name")), "", file, savedIds);
  }
  // Removed only now, because the filler of the prop around this object has read it for the first
  // paths of everything below.
  object.Remove("was");
}

}  // namespace

std::vector<std::string> FillInProps(JsonValue& document, const std::string& assetName, const std::string& file) {
  std::vector<std::string> savedIds;
  if (TextOfMember(document, "is") == "Template") FillInPropsBelow(document, "", assetName, file, savedIds);
  return savedIds;
}

}  // namespace Bake
