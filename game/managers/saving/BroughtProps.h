#pragma once

#include <functional>
#include <unordered_map>
#include <unordered_set>

#include "game/data/saved/SavedProp.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class IPresentationMigrationUtils;

/// Finds what a child has brought to a place or to a character: all that it didn't begin with, colours and worn clothes
/// included. The saved tree stays as it is.
class BroughtProps {
 public:
  using Test = std::function<bool(const Shared<SavedProp>&)>;

  /// What `isWanted` refuses is left out, but neither what that carries nor what a child has painted.
  BroughtProps(const Shared<SavedProp>& authored, const Shared<SavedProp>& saved, Shared<AssetLoader> assetLoader,
               Shared<IPresentationMigrationUtils> templates, Test isWanted = nullptr);

  /// With all that they carry.
  const List<Shared<SavedPropHolder>> Props;
  /// Those that a mannequin wears, or the character itself, folded.
  const List<Shared<SavedPropHolder>> Clothes;

 private:
  void NoteColored(const Shared<SavedProp>& root);
  void Stock(const Shared<SavedProp>& root);
  void Search(const Shared<SavedProp>& prop);
  bool TakeFromStock(const std::string& thing);
  /// By its kind and colour.
  std::string Describe(const Shared<SavedProp>& prop) const;

  Shared<AssetLoader> _assetLoader;
  Shared<IPresentationMigrationUtils> _templates;
  Test _isWanted;
  std::unordered_set<Text> _coloredIds;  // of props that have a colour somewhere: only their templates are loaded
  std::unordered_map<std::string, int> _stock;  // how many of each thing there were at the beginning
};

}  // namespace Corvane::World
