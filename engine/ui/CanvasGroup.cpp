/*
 * Clamps a group's alpha when it is read; the stored value stays as set.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/math/Math.h"

namespace Engine {

float CanvasGroup::GetAlpha() const { return Clamp01(_alpha); }

REGISTER(CanvasGroup, &CanvasGroup::SetAlpha, &CanvasGroup::SetIsInteractable, &CanvasGroup::SetTakesTouches)

}  // namespace Engine
