#pragma once

#include <string>
#include <typeinfo>

#include "engine/core/Names.h"
#include "engine/core/Ref.h"
#include "engine/core/Task.h"

namespace Engine {

/// The class or interface as which an asset is asked for.
struct AssetType {
  const std::type_info* Id;
  bool (*Holds)(const Object&);

  template <class T>
  static AssetType Of() {
    return {&typeid(T), &IsObjectOf<T>};
  }

  std::string GetName() const { return ShortNameOf(*Id); }

  /// The asset, or what stands for it in this type, as a template's root or one of the root's components. Else none.
  Ref<Object> Fit(Ref<Object> asset) const { return Holds(*asset) ? asset : Ref<Object>(asset->FindStandIn(Holds)); }
};

/// Gives the result of a load its type.
template <class T>
Task<Ref<T>> WhenLoadedAs(Task<Ref<Object>> load) {
  const Ref<Object> asset = co_await load;
  co_return asset.As<T>();
}

}  // namespace Engine
