#pragma once

#include <string>

#include "engine/json/JsonRecord.h"
#include "game/data/saved/DiskSavedUserData.h"

namespace Corvane::World {

/// What the child has in all places, the tray and everybody's hands. Scripts count it: what was there at the last count
/// must be there at the next, also after a restart, unless the child can tell why not.
struct Belongings {
  /// One entry for each of its kind: "Bed in HouseBackground".
  using PlacesByKind = OrderedMap<std::string, List<std::string>>;

  PlacesByKind People;        // by character id
  PlacesByKind Paintings;     // by what was painted; of clothes also the picture's hash
  PlacesByKind Faces;         // painted ones, by character id
  PlacesByKind Drawings;      // on boards, by the board's catalog id and the picture's hash
  PlacesByKind Walls;         // as the builder has painted them
  PlacesByKind Things;        // by catalog id, also those that somebody wears
  IdSet Packs;                // the player's
  int BuiltPieces = 0;        // out of the builder: a full house sends the oldest away
  bool IsRefundOpen = false;  // a pack is lost, and what it gave goes at the next visit to the map
  int64_t EventsRead = 0;     // bytes of the phone's analytics

  /// Of the world as it is saved. A place that never was has what it is authored with.
  static Belongings Count(const Shared<DiskSavedUserData>& world);

  /// Counts again, and names what is missing, and what is there twice without a reason. When nothing is, this is the
  /// count that the next one must match.
  static Text FindMissing();

  template <class Json>
  void Members(Json& json) {
    json("people", People)("paintings", Paintings)("faces", Faces)("things", Things);
    json("drawings", Drawings)("walls", Walls);
    json("packs", Packs)("isRefundOpen", IsRefundOpen)("eventsRead", EventsRead);
    json("builtPieces", BuiltPieces);
  }

 private:
  void Add(const Shared<SavedProp>& prop, const std::string& owner);
  void AddDrawn(const Shared<SavedProp>& prop, const std::string& owner);
  void AddPaintings(const std::string& id, const UserGeneratedSkinPartMap& paintings, const std::string& place);
  /// What the creator has given is no thing.
  void AddWorn(const Shared<SavedCharacterCustomizationTag>& look, const std::string& wearer, bool isDressedByCreator);
  bool HasFewerPacks(const Belongings& before) const;
  bool IsHouseFull() const;
};

}  // namespace Corvane::World
