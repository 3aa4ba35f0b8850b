/*
 * Climbs from a class to its bases through the type information of the C++ ABI, as
 * `std::type_info` alone doesn't tell them.
 */
#include "engine/types/Kinship.h"

#include <cxxabi.h>

namespace Engine {
namespace {

bool IsOrHasBase(const std::type_info& type, const std::type_info& base) {
  if (type == base) return true;
  // One public, non-virtual base at offset zero has this form; other classes with bases have the
  // next.
  if (const auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type)) {
    return IsOrHasBase(*single->__base_type, base);
  }
  if (const auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type)) {
    const abi::__base_class_type_info* bases = several->__base_info;
    for (unsigned i = 0; i < several->__base_count; ++i) {
      if (IsOrHasBase(*bases[i].__base_type, base)) return true;
    }
  }
  return false;
}

}  // namespace

bool DerivesFrom(const Type& type, const Type& base) { return IsOrHasBase(type.GetId(), base.GetId()); }

}  // namespace Engine
