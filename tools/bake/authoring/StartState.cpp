/*
 * Expands a short, handwritten list of things into the record of a saved game. The place itself is
 * read as the outermost thing: DescribeHolder describes a thing, DescribeSurfaces and AddSurface
 * describe what stands on it, and these call DescribeHolder again for each of those. Names in the
 * list are looked up among the components of the prop's template and replaced by their ids.
 * Whatever does not fit ends in a BakeError that names the file and the path of the thing.
 */
#include "tools/bake/authoring/StartState.h"

#include <algorithm>

#include "engine/math/Rect.h"
#include "tools/bake/BakeError.h"
#include "tools/bake/Document.h"
#include "tools/bake/authoring/Classes.h"
#include "tools/bake/authoring/PropMembers.h"

namespace Bake {

using Engine::JsonValue;

namespace {

// Keeps references to the templates and the file name, so both must outlive it.
class StartReader {
 public:
  StartReader(const PropTemplates& props, const std::string& file) : _props(props), _file(file) {}

  /// `usualX` is its place on its surface, unless it says one.
  JsonValue DescribeHolder(const JsonValue& written, double usualX, const std::string& outerPlace) const {
    // A bare string is short for an object with nothing but that id.
    const JsonValue thing = written.IsString() ? ObjectOf({{"id", written}}) : written;
    if (thing.IsObject() && thing.Find("character")) {
      // A character may carry no other key, so a position or state written beside it is refused
      // and not silently dropped.
      if (thing.Entries().size() > 1) {
        Fail(BelowPlace(outerPlace, TextOfMember(thing, "character")), "the rest is said in maps/characters.json");
      }
      return ObjectOf({{"cID", thing.At("character")}});
    }

    const std::string id = TextOfMember(thing, "id");
    const std::string place = BelowPlace(outerPlace, id);
    // Fail does not return, so the lookup in the next line finds the id.
    if (!_props.contains(id)) Fail(place, "id: there is no prop " + (id.empty() ? written.ToText() : "of this id"));
    const PropMembers prop(_props.at(id)->Document, "", id);

    // The usual place is set first, and an "at" among the keys then replaces it.
    JsonValue record = ObjectOf({{"ID", id}, {"lP", DescribePosition(usualX, place)}});
    for (const auto& [key, value] : thing.Entries()) {
      if (key == "at") {
        record.Set("lP", DescribePosition(value, place));
      } else if (key == "mirrored") {
        record.Set("iM", value);
      } else if (key == "state") {
        record.Set("t", DescribeStates(value, prop, place));
      } else if (key == "by") {
        record.Set("cAP", IdOf(FindNamed(prop, "SurfaceAttachPointComponent", value.AsString(), place + ": by")));
      } else if (key == "on") {
        record.Set("pP", DescribeSurfaces(value, prop, place));
      } else if (key != "id" && key != "saved") {
        // An unknown key is an error, so that a misspelt one does not go unnoticed.
        Fail(place, key + ": a thing has id, at, mirrored, state, by, on and saved");
      }
    }
    // Merged after the loop, so that raw saved data is laid over what the short keys gave.
    if (const JsonValue* saved = thing.Find("saved")) MergeValue(record, *saved);
    return ObjectOf({{"sP", record}});
  }

 private:
  using Member = PropMembers::Member;

  [[noreturn]] void Fail(const std::string& place, const std::string& reason) const {
    throw BakeError(_file, place + ": " + reason);
  }

  static std::string IdOf(const Member& member) { return FindField(*member.Component, "_id")->AsString(); }

  /// By the path of its object, or by the end of that.
  Member FindNamed(const PropMembers& prop, std::string_view base, const std::string& name,
                   const std::string& place) const {
    std::string paths;
    for (const Member& member : prop.FindAll(base)) {
      // The slash makes the end match whole names: "Door" finds "House/Door" but not
      // "House/TrapDoor". The first match wins, so a longer path is needed to reach a later one.
      if (member.Path == name || member.Path.ends_with("/" + name)) return member;
      paths += (paths.empty() ? "" : ", ") + member.Path;
    }
    Fail(place, "there is no \"" + name + "\" (it has: " + paths + ")");
  }

  JsonValue DescribePosition(const JsonValue& at, const std::string& place) const {
    // A single number is a place along the surface, at height 0.
    if (at.IsNumber()) return ObjectOf({{"x", at}, {"y", 0}, {"z", 0}});
    if (!at.IsArray() || at.Items().size() != 2 || !std::ranges::all_of(at.Items(), &JsonValue::IsNumber)) {
      Fail(place, "at: x or [x, y] is needed");
    }
    return ObjectOf({{"x", at.Items()[0]}, {"y", at.Items()[1]}, {"z", 0}});
  }

  /// Each state goes to the nearest machine at or above its object.
  JsonValue DescribeStates(const JsonValue& names, const PropMembers& prop, const std::string& place) const {
    const JsonValue list = names.IsArray() ? names : ListOf({names});
    JsonValue states = JsonValue::MakeObject();
    for (const JsonValue& name : list.Items()) {
      const Member state = FindNamed(prop, "StateComponent", name.AsString(), place + ": state");
      std::string machineId;
      // The loop does not stop at a match, so the last one counts. That is the nearest machine as
      // long as FindAll lists outer objects before inner ones.
      for (const Member& machine : prop.FindAll("StateMachineComponent")) {
        // A machine with an empty path covers the whole prop. The added slashes let "Lamp" cover
        // "Lamp" and "Lamp/On", but not "Lampshade/On".
        if (machine.Path.empty() || (state.Path + "/").starts_with(machine.Path + "/")) machineId = IdOf(machine);
      }
      if (machineId.empty()) Fail(place, "state: " + state.Path + " lies below no state machine");
      states.Set(machineId, ObjectOf({{"sID", IdOf(state)}}));
    }
    return states;
  }

  JsonValue DescribeSurfaces(const JsonValue& on, const PropMembers& prop, const std::string& place) const {
    JsonValue surfaces = JsonValue::MakeArray();
    // A plain list goes to the surface that Find gives; an object names the surface for each of
    // its lists.
    if (on.IsArray()) {
      if (!prop.Find("PropParent")) Fail(place, "on: it has no surface");
      AddSurface(*prop.Find("PropParent"), on, prop, place, surfaces);
      return surfaces;
    }
    for (const auto& [name, things] : on.Entries()) {
      AddSurface(FindNamed(prop, "PropParent", name, place + ": on"), things, prop, place, surfaces);
    }
    return surfaces;
  }

  /// A container deals its things out to its points; along a line or a box they are spread evenly.
  void AddSurface(const Member& surface, const JsonValue& list, const PropMembers& prop, const std::string& place,
                  JsonValue& surfaces) const {
    const std::vector<JsonValue>& things = list.Items();
    if (surface.Is("SnapContainer") || surface.Is("RandomSnapContainer")) {
      std::vector<Member> points = prop.FindAll("SnapPoint");
      // Only points below this container count, as a prop may have several containers.
      std::erase_if(points, [&](const Member& point) { return !point.Path.starts_with(surface.Path + "/"); });
      // A single point takes the whole list and spreads it over its own width, instead of refusing
      // all but one thing.
      if (points.size() == 1) return AddSurface(points[0], list, prop, place, surfaces);
      if (things.size() > points.size()) Fail(place, "on: " + surface.Path + " has no room for so many");
      // Each point gets a list of one, which puts the thing in its middle. Points left over get no
      // record.
      for (size_t i = 0; i < things.size(); ++i) AddSurface(points[i], ListOf({things[i]}), prop, place, surfaces);
      return;
    }

    // An empty list would divide by zero; it still gets a record, with no holders.
    const double step = things.empty() ? 0 : WidthOf(surface) / things.size();
    JsonValue holders = JsonValue::MakeArray();
    for (size_t i = 0; i < things.size(); ++i) {
      // The row is centred on the surface, with half a step free at both ends: three things on a
      // width of 6 have a step of 2 and stand at -2, 0 and 2.
      const double x = RoundedNumber((i - (things.size() - 1) / 2.0) * step).AsDouble();
      holders.Items().push_back(DescribeHolder(things[i], x, place));
      // Must follow DescribeHolder, which has refused any "at" list that is not two numbers;
      // CheckRoom reads both without looking.
      CheckRoom(things[i], surface, prop, place);
    }
    surfaces.Items().push_back(ObjectOf({{"ID", IdOf(surface)}, {"c", holders}}));
  }

  /// The camera never shows what lies outside a place's room. What hangs may begin a little above.
  void CheckRoom(const JsonValue& thing, const Member& surface, const PropMembers& prop,
                 const std::string& place) const {
    constexpr float hungAbove = 0.5f;
    const Member* view = prop.Find("CameraDragComponent");
    const auto at = ItemsOfMember(thing, "at");
    // Without a camera area there is no room to keep to, and things without a written pair are not
    // checked.
    if (!view || at.empty()) return;

    const Engine::Rect box = BoxOf(*view);
    // The collider is relative to the camera's object, while "at" is relative to the surface, so
    // the box is moved by the distance between the two.
    const Engine::Vector2 corner = box.GetMin() + Engine::Vector2(view->Place - surface.Place);
    const Engine::Rect room(corner.x, corner.y, box.Width, box.Height);
    // Only the top is raised: in a room that ends at y = 3, a thing at 3.4 passes and one at 3.6
    // fails. The message gives the room without this extra.
    if (Engine::Rect(room.X, room.Y, room.Width, room.Height + hungAbove).Contains({at[0].AsFloat(), at[1].AsFloat()}))
      return;
    Fail(BelowPlace(place, TextOfMember(thing, "id")), "at: it lies outside the room, which goes from " +
                                                           RoundedPair(room.GetMin()).ToText() + " to " +
                                                           RoundedPair(room.GetMax()).ToText());
  }

  static double WidthOf(const Member& surface) {
    // A line states its own length; other surfaces are as wide as their box.
    const JsonValue* length = FindField(*surface.Component, "_lineLength");
    return length ? length->AsDouble() : BoxOf(surface).Width;
  }

  /// Its object's collider.
  static Engine::Rect BoxOf(const Member& member) {
    for (const JsonValue& component : ItemsOfMember(*member.Object, "components")) {
      const auto size = ItemsOfMember(component, "size"), offset = ItemsOfMember(component, "offset");
      // Other components may have a "size" as well, so the kind is checked too. A collider without
      // an offset is centred on its object.
      if (!IsKindOf(component, "BoxCollider") || size.empty()) continue;
      const auto read = [](auto pair) { return Engine::Vector2(pair[0].AsFloat(), pair[1].AsFloat()); };
      return Engine::Rect::FromCenter(offset.empty() ? Engine::Vector2() : read(offset), read(size));
    }
    return {};
  }

  const PropTemplates& _props;
  const std::string& _file;
};

}  // namespace

JsonValue DescribeSavedGame(const JsonValue& start, const PropTemplates& props, const std::string& file) {
  JsonValue map = start;
  // DescribeHolder would refuse "camera" as an unknown key, so it is taken out of a copy and
  // handled below.
  map.Remove("camera");
  JsonValue game = ObjectOf({{"m", StartReader(props, file).DescribeHolder(map, 0, "")}});
  if (const JsonValue* camera = start.Find("camera")) {
    if (!camera->IsNumber()) throw BakeError(file, "camera: a number is needed");
    game.Set("wCPX", *camera);
    game.Set("dCPX", *camera);
  }
  return game;
}

}  // namespace Bake
