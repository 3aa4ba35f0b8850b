#pragma once

#include <unordered_map>

#include "game/data/saved/SavedProp.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class CharacterCustomizationGroup;

/// Finds what a child has brought into a shop: all that it didn't begin with, colours and the clothes of its mannequins
/// included. The saved shop stays as it is.
class ShopClearance {
 public:
  /// It stays in the shop, but for these clothes.
  struct DressedMannequin {
    Shared<SavedPropHolder> Holder;
    List<Ref<CharacterCustomizationGroup>> BroughtClothes;
  };

  ShopClearance(const Shared<SavedProp>& authoredShop, const Shared<SavedProp>& savedShop,
                Shared<AssetLoader> assetLoader);

  /// With all that they carry.
  const List<Shared<SavedPropHolder>> Props;
  const List<DressedMannequin> Mannequins;

 private:
  void Stock(const Shared<SavedProp>& shop);
  void Clear(const Shared<SavedProp>& prop);
  void Undress(const Shared<SavedPropHolder>& mannequin);
  bool TakeFromStock(const std::string& thing);
  /// By its kind and colour.
  std::string Describe(const Shared<SavedProp>& prop) const;

  Shared<AssetLoader> _assetLoader;
  std::unordered_map<std::string, int> _stock;  // how many of each thing the shop began with
};

}  // namespace Corvane::World
