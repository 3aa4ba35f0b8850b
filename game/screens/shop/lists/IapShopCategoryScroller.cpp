/*
 * Builds the rows of a list and keeps three things in step with its scrolling: which offers were
 * seen, which video plays, and where the back button is. Scrolling of this list and of the lists
 * nested in its rows both end in OnAnyScrollerUpdate, which reports offers at once but leaves the
 * choice of video to FixedUpdate. A reload takes the same path through _wasReloaded.
 */
#include "game/screens/shop/lists/IapShopCategoryScroller.h"

#include <algorithm>

#include "game/screens/shop/rows/IapShopNestedRows.h"
#include "game/screens/shop/tiles/IapPackVideoView.h"

namespace Corvane::World {

void IapShopCategoryScroller::Initialize(Ref<IapShopUiResources> uiResources, Ref<Transform> prefabPoolParent,
                                         Ref<Camera> uiCamera, Shared<AssetLoader> assetLoader) {
  InitializeList(uiResources, prefabPoolParent, uiCamera, assetLoader);
}

void IapShopCategoryScroller::ClearList() {
  _scrollerRows.Clear();
  _seenIapPackOfferData.Clear();
}

void IapShopCategoryScroller::UpdatePacks(const List<ListingCategoryOffers>& main,
                                          const List<ListingCategoryOffers>& featured) {
  ClearList();
  _scrollerRows.Add(MakeShared<IapShopTopRowData>(featured));
  if ((featured.IsEmpty() && main.IsEmpty()) || IsSubscriptionActive()) {
    _scrollerRows.Add(MakeShared<IapShopScrollerNoOffersRowData>());
  } else {
    // Index 0 belongs to the top row, so two categories get 1 and 2.
    for (int i = 0; i < main.Count(); ++i) _scrollerRows.Add(MakeShared<IapShopCategoryRowData>(i + 1, main[i]));
    if (const auto giftCodes = MakeGiftCodeRow()) _scrollerRows.Add(giftCodes);
  }
  ReloadAtStart();
  _wasReloaded = true;
}

void IapShopCategoryScroller::OnAnyScrollerUpdate() {
  ReportSeenOffers();
  _videoRowsNeedUpdate = true;
}

void IapShopCategoryScroller::FixedUpdate() {
  // A reload that leaves all sizes as they were is no news to any scroll view.
  if (std::exchange(_wasReloaded, false)) OnAnyScrollerUpdate();
  // Many scroll events between two steps cost one choice of video, since the flag is cleared as it
  // is read.
  if (std::exchange(_videoRowsNeedUpdate, false)) ChooseVideo();
}

void IapShopCategoryScroller::PrepareCell(Ref<IapShopScrollerRowBase> cell) {
  if (const auto row = cell.As<IapShopNestedRow>()) {
    row->GetNestedScroller()->OnScrollerChanged.Add(this, &IapShopCategoryScroller::OnAnyScrollerUpdate).Keep();
  }
}

void IapShopCategoryScroller::OnScrollValueChanged() {
  OnAnyScrollerUpdate();
  if (_backButton) MoveBackButton();
}

List<Ref<IapPackView>> IapShopCategoryScroller::GetShownPackViews() const {
  List<Ref<IapPackView>> views;
  GatherPackViews(views);
  return views;
}

void IapShopCategoryScroller::ReportSeenOffers() {
  if (IsAnimating()) return;

  for (const Ref<IapPackView> view : GetShownPackViews()) {
    const Shared<IapOfferData> offer = view->GetIapOfferData();
    if (!view->GetOwner()->IsActiveInHierarchy() || _seenIapPackOfferData.Contains(offer)) continue;
    if (!IsFullyVisible(view->GetAnalyticsVisibilityRect())) continue;

    // Noted before the event is raised, so a handler that makes the list update again doesn't get
    // the same offer twice.
    _seenIapPackOfferData.Add(offer);
    OnIapFirstSeen.Raise(offer);
  }
}

void IapShopCategoryScroller::ChooseVideo() {
  List<Ref<IapPackVideoView>> videos;
  for (const Ref<IapPackView> view : GetShownPackViews()) {
    if (const auto video = view.As<IapPackVideoView>()) videos.Add(video);
  }

  const Ref<IapPackVideoView> closest = FindClosest(videos);
  for (const Ref<IapPackVideoView> video : videos) {
    // Each shown video is told, so the one that played before stops when another is closest. If
    // the closest is partly out of view, none plays.
    video->SetVideoEnabled(IsStateInForeground() && video == closest && IsFullyVisible(video->GetVisibilityRect()));
  }
}

// What the list is pulled beyond its ends doesn't count, or its springing back would push the button off the screen.
void IapShopCategoryScroller::MoveBackButton() {
  constexpr float Highest = 400;
  const float position = std::clamp(GetScroller()->GetScrollPosition(), 0.0f, GetScroller()->GetScrollRange());
  // Going from 100 to 150 with a multiplier of 1 gives a step of 50: a button at 380 ends at 400,
  // not 430. Scrolling back lowers it until it rests at 0.
  const float step = (position - std::exchange(_previousScrollPosition, position)) * _backButtonScrollerMoveMultiplier;
  const Vector2 place = _backButton->GetAnchoredPosition();
  _backButton->SetAnchoredPosition({place.x, std::clamp(place.y + step, 0.0f, Highest)});
}

REGISTER(IapShopCategoryScroller)

}  // namespace Corvane::World
