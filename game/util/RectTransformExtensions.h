#pragma once

#include "engine/ui/RectTransform.h"
#include "game/util/Namespaces.h"

/// How far one edge lies inside its anchor. The other edges stay.
namespace Corvane::World::RectTransformExtensions {

inline void SetLeft(Ref<RectTransform> rect, float left) { rect->SetOffsetMin({left, rect->GetOffsetMin().y}); }
inline void SetRight(Ref<RectTransform> rect, float right) { rect->SetOffsetMax({-right, rect->GetOffsetMax().y}); }
inline void SetTop(Ref<RectTransform> rect, float top) { rect->SetOffsetMax({rect->GetOffsetMax().x, -top}); }
inline void SetBottom(Ref<RectTransform> rect, float bottom) { rect->SetOffsetMin({rect->GetOffsetMin().x, bottom}); }

}  // namespace Corvane::World::RectTransformExtensions
