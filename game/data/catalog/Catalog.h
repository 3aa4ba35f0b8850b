#pragma once

#include "engine/assets/Asset.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

/// What can be asked of a catalog without knowing the class of its entries.
class CatalogBase : public Asset {
 public:
  virtual bool DoesCatalogContainEntryWithId(const Text& id) const = 0;
  /// In authored order.
  virtual List<Text> GetAllEntryIds() const = 0;

 protected:
  [[noreturn]] static void ThrowEntryNotFound(const Text& id);

  FIELDS(Asset)
};

/// Entries in authored order, found by their ids, to the letter. Of two with one id the first is found.
template <class T>
class Catalog : public CatalogBase {
 public:
  ReadOnlyList<Ref<T>> GetEntries() const { return _entries; }

  bool DoesCatalogContainEntryWithId(const Text& id) const override { return FindEntry(id) != nullptr; }

  List<Text> GetAllEntryIds() const override {
    List<Text> ids;
    for (const Ref<T>& entry : _entries) ids.Add(entry->GetId());
    return ids;
  }

  /// Throws ArgumentError when there is none.
  Ref<T> GetEntry(const Text& id) const {
    const Ref<T> entry = FindEntry(id);
    if (!entry) ThrowEntryNotFound(id);
    return entry;
  }
  /// For an id that comes from outside, and may be none: the entry, or none.
  virtual Ref<T> FindEntry(const Text& id) const {
    for (const Ref<T>& entry : _entries) {
      if (id && entry->GetId() == id) return entry;
    }
    return nullptr;
  }

 protected:
  Catalog() = default;

  List<Ref<T>> _entries;

  TEMPLATE_FIELDS(CatalogBase, _entries)
};

}  // namespace Corvane::World
