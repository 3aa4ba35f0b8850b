#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Camera;
class RectMask;
class RecyclingList;
class ScrollView;
}  // namespace Engine

namespace Corvane::World::UiUtils {

// Lists of elements that are copies of one original.

/// Each is made without a parent first, so that it is created at once also below one that is switched off.
template <class T>
void ExpandElementListForceInit(List<Ref<T>>& elements, int elementCount, int targetElementCount, Ref<T> original,
                                Ref<RectTransform> parent) {
  for (int i = elementCount; i < targetElementCount; ++i) {
    const Ref<T> element = Instantiate(original);
    element->GetTransform()->SetParent(parent, Keep::LocalValues);
    elements.Add(element);
  }
}

template <class T>
void ExpandElementListNoForceInit(List<Ref<T>>& elements, int elementCount, int targetElementCount, Ref<T> original,
                                  Ref<RectTransform> parent) {
  for (int i = elementCount; i < targetElementCount; ++i) elements.Add(Instantiate(original, Ref<Transform>(parent)));
}

/// Destroys the objects of the last ones.
template <class T>
void ShrinkElementList(List<Ref<T>>& elements, int elementCount, int targetElementCount) {
  for (int i = targetElementCount; i < elementCount; ++i) {
    Destroy(elements.Last()->GetOwner());
    elements.RemoveAt(elements.Count() - 1);
  }
}

template <class T>
void ResizeElementListForceInit(List<Ref<T>>& elements, int targetElementCount, Ref<T> original,
                                Ref<RectTransform> parent) {
  ExpandElementListForceInit(elements, elements.Count(), targetElementCount, original, parent);
  ShrinkElementList(elements, elements.Count(), targetElementCount);
}

template <class T>
void ResizeElementListNoForceInit(List<Ref<T>>& elements, int targetElementCount, Ref<T> original,
                                  Ref<RectTransform> parent) {
  ExpandElementListNoForceInit(elements, elements.Count(), targetElementCount, original, parent);
  ShrinkElementList(elements, elements.Count(), targetElementCount);
}

// On the screen. Its right and its upper edge are outside.

int CountCornersVisibleFrom(Ref<RectTransform> rectTransform, Ref<Camera> camera);
bool IsFullyVisibleFrom(Ref<RectTransform> rectTransform, Ref<Camera> camera);

// Scroll views, whose content begins at the top left. A shadow shows where more than one unit of it lies beyond.

float GetViewportWidth(Ref<ScrollView> scrollRect);
/// Content without any width is laid out first.
float GetContentWidth(Ref<ScrollView> scrollRect);
void GetShouldShowHorizontalScrollShadows(Ref<ScrollView> scrollRect, bool& shouldShowLeftShadow,
                                          bool& shouldShowRightShadow);
void GetShouldShowVerticalScrollShadows(Ref<ScrollView> scrollRect, bool& shouldShowTopShadow,
                                        bool& shouldShowBottomShadow);
/// Whether some of this band is in view. It is measured from the content's top downwards.
bool CheckOverlaps(Ref<ScrollView> scrollRect, float candidateMinY, float candidateMaxY);
/// Whether the list ends before that cell could reach the top.
bool GetVerticalScrollingToDataIndexRequiresClamping(Ref<RecyclingList> scroller, int dataIndex);

// Masks. A fade that is not wanted is pushed just outside, which leaves that edge crisp.

void MoveHorizontalFalloffOffscreen(Ref<RectMask> rectMask, bool shouldShowLeftFalloff, bool shouldShowRightFalloff);
void MoveVerticalFalloffOffscreen(Ref<RectMask> rectMask, bool shouldShowTopFalloff, bool shouldShowBottomFalloff);

}  // namespace Corvane::World::UiUtils
