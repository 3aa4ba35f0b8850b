/*
 * Picks an authored row layout by the type of cell and the number of them. Both overloads end in
 * one scan of the list from its end, and the flag tells the caller whether the count fitted.
 */
#include "game/screens/builder/BuilderReferenceOptionRowLayoutSet.h"

#include "game/screens/builder/BuilderOptionElement.h"

namespace Corvane::World {

LayoutData BuilderReferenceOptionRowLayoutSet::GetReferenceLayout(const Type& optionElementType, int elementCount,
                                                                  bool& exactMatch) const {
  exactMatch = false;
  const BuilderOptionElementTypeLayoutDataPair* nearest = nullptr;
  // With entries for 3, 4 and 5 cells in that order, asking for 6 gives the one for 5, not exact.
  for (const auto& reference : _referenceLayouts.Backwards()) {
    if (&reference.GetType() != &optionElementType) continue;
    exactMatch = reference.GetLayout().GetItemCount() == elementCount;
    if (exactMatch) return reference.GetLayout();
    if (!nearest) nearest = &reference;
  }
  // A type without entries gets a layout of zeros.
  return nearest ? nearest->GetLayout() : LayoutData();
}

LayoutData BuilderReferenceOptionRowLayoutSet::GetReferenceLayout(Ref<BuilderOptionElement> optionElement,
                                                                  int elementCount, bool& exactMatch) const {
  return GetReferenceLayout(optionElement->GetType(), elementCount, exactMatch);
}

REGISTER(LayoutData)
REGISTER(BuilderOptionElementTypeLayoutDataPair)
REGISTER(BuilderReferenceOptionRowLayoutSet)

}  // namespace Corvane::World
