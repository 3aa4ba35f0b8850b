#pragma once

#include "engine/types/Fields.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

ENUM(PropLabel, None, Character, Seatable, Food, Standable, Bed, Pool, WardrobeItem, Wall, Trampoline, Toothbrush, Pet,
     Sink, Ball, Bedroom, Wardrobe, Table, Chair, Stool, Wheelchair, Misc, Shelf, Light, ComputerScreen, PhoneTablet,
     DigitalToy, Toy, MusicalProp, Decor, LivingRoom, Couch, Armchair, CoffeeTable, EndTable, Columns, Fireplace,
     StandingLamp, Rug, Tv, Curtain, DeskLamp, Radio, Book, Kitchen, Counter, Stove, Fridge, BabyChair, Cabinet,
     Cookware, Plate, Bowl, Glass, Drink, PackagedFood, SmallAppliance, Bathroom, Shower, Bathtub, Jacuzzi, Toilet,
     LargeAppliance, Mirror, Toiletries, CleaningSupply, Outdoor, Sport, Storage, StandingPlant, DeskPlant, Container,
     FarmGrowthActivator, Flower, DentistTool, Trash);

ENUM(LabelsListType, All, BuilderSorting);

/// What a prop is: to the props that react to it, and to the builder that sorts it.
class PropLabels : public Record {
 public:
  /// Throws ArgumentError for a number that is no list type.
  List<PropLabel> GetLabels(LabelsListType listType) const;
  int Count(LabelsListType listType) const { return GetLabels(listType).Count(); }
  bool Contains(PropLabel label, LabelsListType listType) const { return GetLabels(listType).Contains(label); }

 private:
  List<PropLabel> _allLabels;
  List<PropLabel> _builderSortingLabels;

  FIELDS(Record, _allLabels, _builderSortingLabels)
};

}  // namespace Corvane::World
