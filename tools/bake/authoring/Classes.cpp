/*
 * Answers questions about a component's C++ class, found by the "is" in its JSON. Bases are read
 * from the run-time type descriptions of the Itanium C++ ABI, so this builds only with compilers
 * that follow it; fields are asked of the engine's own types.
 */
#include "tools/bake/authoring/Classes.h"

#include <cxxabi.h>

#include <map>
#include <memory>
#include <set>

#include "engine/core/Names.h"
#include "engine/types/Type.h"
#include "tools/bake/Document.h"

namespace Bake {
namespace {

using ClassNames = std::set<std::string, std::less<>>;

/// The registry knows nothing of bases; the compiler's description of a class does.
void CollectClassAndBases(const std::type_info& type, ClassNames& names) {
  names.insert(Engine::ShortNameOf(type));
  if (const auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type)) {
    CollectClassAndBases(*single->__base_type, names);
  } else if (const auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type)) {
    const abi::__base_class_type_info* bases = several->__base_info;
    for (unsigned i = 0; i < several->__base_count; ++i) CollectClassAndBases(*bases[i].__base_type, names);
  }
}

}  // namespace

bool IsKindOf(const Engine::JsonValue& component, std::string_view base) {
  static std::map<std::string, ClassNames> known;
  // Bases are collected at the first question for a name. An unknown class keeps an empty set, so
  // it is a kind of nothing, not even of itself.
  const auto [found, isNew] = known.try_emplace(TextOfMember(component, "is"));
  if (const Engine::Type* type = isNew ? Engine::Type::Find(found->first) : nullptr) {
    CollectClassAndBases(type->GetId(), found->second);
  }
  return found->second.contains(base);
}

bool HasField(const Engine::JsonValue& component, std::string_view field) {
  const Engine::Type* type = Engine::Type::Find(TextOfMember(component, "is"));
  // FindField wants a record to look in, so one is made and dropped again; a class that can't be
  // made answers false.
  return type && type->CanBeMade() && type->FindField(*std::unique_ptr<Engine::Record>(type->New()), field);
}

}  // namespace Bake
