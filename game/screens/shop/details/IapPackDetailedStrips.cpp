/*
 * Fills the two sideways strips of the detailed view, one with words and pictures and one with
 * other offers. Both turn offers into column data, which the shared base serves as cells, and both
 * reload without losing the scroll position. The info strip shows at once what is already on the
 * device, downloads the rest, and builds itself again when that has arrived. It also scrolls by
 * itself until it is grabbed or a jump ends, and reports the furthest point reached. Initialize
 * must come before UpdateData in either strip, since the columns need the resources and the
 * loader.
 */
#include "game/screens/shop/details/IapPackDetailedStrips.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/WhileAlive.h"
#include "engine/graphics/Sprite.h"
#include "engine/math/Math.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/lists/ScrollView.h"
#include "game/analytics/events/AppEvents.h"
#include "game/analytics/events/ShopRecords.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/assets/AssetManager.h"
#include "game/platform/assets/DownloadTracker.h"
#include "game/screens/shop/details/IapPackDetailedViews.h"

namespace Corvane::World {

void IapPackDetailedList::BecomeSource(Ref<IapPackDetailedUiResources> uiResources, Shared<AssetLoader> assetLoader) {
  _uiResources = uiResources;
  _assetLoader = std::move(assetLoader);
  _scroller->SetSource(this);
}

void IapPackDetailedList::Reload() {
  // Read before the reload and put back last, so that new data does not throw the reader back to
  // another place.
  const float position = _scroller->GetScrollPosition();
  Padding padding = _scroller->GetPadding();
  padding.y = static_cast<float>(_defaultBottomPadding);
  _scroller->SetPadding(padding);
  _scroller->ReloadData();
  _scroller->SetScrollPosition(position);
}

Ref<CellView> IapPackDetailedStrip::GetCellView(Ref<RecyclingList> list, int dataIndex) {
  const Shared<IapPackDetailedViewBaseData> column = _scrollerColumns[dataIndex];
  const auto view = list->GetCellView(column->GetPrefab()).Cast<IapPackDetailedViewBase>();
  view->SetData(column);
  return view;
}

// Words and pictures

void IapPackDetailedInfoRowScroller::Initialize(Ref<IapPackDetailedUiResources> uiResources,
                                                Shared<AssetLoader> assetLoader) {
  BecomeSource(uiResources, std::move(assetLoader));
  _scrolled = _scroller->GetScrollView()->OnScrolled.Add(this, &IapPackDetailedInfoRowScroller::OnScrolled);
  // A touch ends scrolling by itself: StartAutoScroll returns at once when this is set, even if
  // the delay is still running.
  _grabbed = _scroller->GetScrollView()->OnGrabbed.Add(this, [this] { _autoScrollingStopped = true; });
  _delayEnded = _autoScrollDelayTimer.OnComplete.Add(this, &IapPackDetailedInfoRowScroller::StartAutoScroll);
}

void IapPackDetailedInfoRowScroller::Update() { _autoScrollDelayTimer.Update(Clock::GetDeltaTime()); }

void IapPackDetailedInfoRowScroller::UpdateData(Shared<IapOfferData> offer) {
  _iapOfferData = std::move(offer);
  // Marks waits begun for earlier data as out of date; WaitForDownloads compares this number
  // before it rebuilds the strip.
  ++_dataVersion;

  List<DlcReference> missing;
  const Creatives creatives = LoadCreatives(missing);
  BuildColumns(creatives, !missing.IsEmpty());
  // Reloads before the download starts, so the strip is usable meanwhile, with a loading column in
  // place of what is missing.
  Reload();
  Download(missing);
}

Ref<IapOfferLocalData> IapPackDetailedInfoRowScroller::GetLocalData() const {
  return _iapOfferData->_worldIapPack->_iapOfferLocalData;
}

// Each definition ends in one of three ways: a picture that can be loaded becomes a creative, one
// still to be downloaded goes into missing, and one without any valid key is dropped. Three
// definitions, one of each kind, give one creative and one missing entry.
auto IapPackDetailedInfoRowScroller::LoadCreatives(List<DlcReference>& missing) const -> Creatives {
  Creatives creatives;
  for (const auto definition : GetLocalData()->_detailedContentDefinitions) {
    const DlcReference download = definition->_contentSpriteDlcReference;
    if (download.RuntimeKeyIsValid() && !ManagerSystem::GetAssetManager()->IsDlcReady(download)) {
      missing.Add(download);
      continue;
    }
    const IAssetReference& shipped = definition->_contentSpriteReference;
    // A downloadable picture takes precedence over the shipped one, which serves just when the
    // definition has no download key.
    const IAssetReference& picture = download.RuntimeKeyIsValid() ? download : shipped;
    if (!picture.RuntimeKeyIsValid()) continue;

    creatives.Add(MakeShared<IapPackDetailedViewCreativeData>(
        _uiResources, definition->_contentInfos, _assetLoader->Load<Sprite>(picture), GetLocalData()->_iapThemeColor));
  }
  return creatives;
}

// Sets the order of the columns. A bundle on a phone with two screenshots and one picture with
// content infos, while something is still loading, gives: words, loading, screenshot, screenshot,
// bundle info, content picture.
void IapPackDetailedInfoRowScroller::BuildColumns(const Creatives& creatives, bool isLoading) {
  const Color theme = GetLocalData()->_iapThemeColor;
  const bool isBundle = _iapOfferData->IsBundle();
  const auto loadOwnPicture = [this](IapCreativeSpriteType type) {
    return IapUtils::LoadIapCreativeSprite(_assetLoader, _iapOfferData->_iapOfferSpriteData, type);
  };
  Creatives screenshots;
  Creatives contents;
  for (const auto creative : creatives) (creative->HasContentInfos() ? contents : screenshots).Add(creative);
  // A bundle without screenshots opens with its own big picture. It is added to the screenshots
  // here, so that it lands before the bundle info.
  if (isBundle && screenshots.IsEmpty()) {
    screenshots.Add(MakeShared<IapPackDetailedViewCreativeData>(_uiResources, nullptr,
                                                                loadOwnPicture(IapCreativeSpriteType::Big), theme));
  }

  _scrollerColumns = {};
  if (!_uiResources->IsTabletAspectRatio()) AddColumn<IapPackDetailedViewInfoTextData>()->IapOfferData = _iapOfferData;
  if (isLoading) AddColumn<IapPackDetailedViewLoadingCreativeData>();
  // A single pack without creatives falls back to its small picture. While its pictures are still
  // on their way, this stands beside the loading column.
  if (!isBundle && creatives.IsEmpty()) {
    const auto image = AddColumn<IapPackDetailedViewImageData>();
    image->Picture = loadOwnPicture(IapCreativeSpriteType::Small);
    image->BackgroundColor = theme;
  }
  for (const auto screenshot : screenshots) _scrollerColumns.Add(screenshot);
  if (isBundle) AddColumn<IapPackDetailedViewBundleInfoData>()->BundlePacks = _iapOfferData->_bundlePacks;
  for (const auto content : contents) _scrollerColumns.Add(content);
}

void IapPackDetailedInfoRowScroller::Download(const List<DlcReference>& missing) {
  Shared<DownloadTracker> tracker;
  for (const DlcReference& picture : missing)
    ManagerSystem::GetAssetManager()->DownloadDlcAndDependencies(picture, tracker);
  // With nothing missing, no request was made and the tracker is still null, so neither an event
  // nor a wait begins.
  if (!tracker) return;

  // Read now and passed along, because the strip may hold another offer by the end; the start and
  // the outcome then name the same content.
  const Text contentId = GetLocalData()->GetMainId();
  DownloadActivityDownloadStarted::Create(contentId).Post();
  WaitForDownloads(this, tracker, _dataVersion, contentId);
}

// Takes the strip as a reference that can be tested, since the strip may be gone before the
// downloads are done. At least one frame passes even if the tracker is done at once.
Task<> IapPackDetailedInfoRowScroller::WaitForDownloads(Ref<IapPackDetailedInfoRowScroller> strip,
                                                        Shared<DownloadTracker> tracker, int dataVersion,
                                                        Text contentId) {
  do {
    co_await NextFrame();
  } while (!tracker->_done);

  if (tracker->_errored) {
    DownloadActivityDownloadFailed::Create(contentId).Post();
    co_return;
  }
  DownloadActivityDownloadFinish::Create(contentId).Post();
  // Rebuilds for the same offer, and LoadCreatives now finds the pictures ready. If the strip was
  // given other data meanwhile, the versions differ and it is left alone.
  if (strip && strip->_dataVersion == dataVersion) strip->UpdateData(strip->_iapOfferData);
}

void IapPackDetailedInfoRowScroller::QueueAutoScroll() {
  if (_autoScrollDelayTimer.IsPlaying()) return;
  // The exchange clears the flag as it reads it, so the delay applies to the first entry and later
  // calls scroll at once. A call during the delay has already returned above and does not restart
  // it.
  if (!std::exchange(_isFirstEnter, false)) return StartAutoScroll();
  _autoScrollDelayTimer.Start(_uiResources->GetAutoScrollDelay(), /*loop=*/false);
}

void IapPackDetailedInfoRowScroller::StartAutoScroll() {
  if (_autoScrollingStopped || _scrollerColumns.Count() < 2) return;

  const float width = _scroller->GetScrollView()->GetContent()->GetSize().x;
  // The time grows with the distance left, which keeps the pace even from any starting point. The
  // resource's value acts as seconds per 100 units, so a larger one scrolls more slowly: a width
  // of 2000 at position 0.25 leaves 1500, and a value of 0.5 gives 7.5 seconds.
  const float remaining = width * (1 - _scroller->GetNormalizedScrollPosition());
  _scroller->JumpToDataIndex(_scrollerColumns.Count() - 1,
                             {.Ease = Easing::Linear,
                              .Seconds = remaining / 100 * _uiResources->GetAutoScrollSpeed(),
                              .OnEnded = WhileAlive(this, [this](JumpEnd) { _autoScrollingStopped = true; })});
}

void IapPackDetailedInfoRowScroller::OnScrolled() {
  // Clamped so that a position beyond either end cannot push the percentage out of 0 to 100.
  const float position = std::clamp(_scroller->GetNormalizedScrollPosition(), 0.0f, 1.0f);
  // Just progress counts: after 0.4 has raised 40, going back to 0.2 raises nothing, and 0.62
  // raises 62.
  if (position <= _maxNormalizedScrollPosition) return;

  _maxNormalizedScrollPosition = position;
  OnMaxViewedInfoChangedAction.Raise(GetMaxVisibleInfoPercentage());
}

int IapPackDetailedInfoRowScroller::GetMaxVisibleInfoPercentage() const {
  return RoundToInt(_maxNormalizedScrollPosition * 100);
}

// Other offers

void IapPackDetailedIapsRowScroller::Initialize(Ref<IapPackDetailedUiResources> uiResources,
                                                Shared<AssetLoader> assetLoader) {
  BecomeSource(uiResources, std::move(assetLoader));
  _scrolled = _scroller->GetScrollView()->OnValueChanged.Add(this, [this](Vector2) { OnScrollerChanged.Raise(); });
}

template <class Column>
Shared<Column> IapPackDetailedIapsRowScroller::AddOffersColumn() {
  const Shared<Column> column = AddColumn<Column>();
  column->PackViewClickAction = _packViewClickAction;
  column->BuyButtonClickAction = _buyButtonClickAction;
  return column;
}

void IapPackDetailedIapsRowScroller::UpdateData(const Shared<IapOfferData>& containingBundle,
                                                const List<Shared<IapOfferData>>& relatedOffers) {
  // Positions count through both columns as one row. A bundle and three related offers give the
  // related ones 1, 2 and 3, with last = 3; without the bundle they get 0, 1 and 2, with last = 2.
  const double firstRelated = containingBundle ? 1 : 0;
  const double last = firstRelated + relatedOffers.Count() - 1;

  _scrollerColumns = {};
  if (containingBundle) {
    containingBundle->_iapListPositionData = MakeShared<IapListPositionData>(
        IapListPositionData{.XMax = last, .ShopCategory = "DetailedViewCheaperInBundle"});
    AddOffersColumn<IapPackDetailedViewContainingBundleData>()->BundleOfferData = containingBundle;
  }
  for (int i = 0; i < relatedOffers.Count(); ++i) {
    // Written into the shared offers themselves, so it replaces the position they had from any
    // earlier list.
    relatedOffers[i]->_iapListPositionData =
        MakeShared<IapListPositionData>(IapListPositionData{.X = firstRelated + i,
                                                            .CategoryStartX = firstRelated,
                                                            .CategoryEndX = last,
                                                            .XMax = last,
                                                            .ShopCategory = "DetailedViewOftenBoughtTogether"});
  }
  // All related offers share a single column, so this strip has at most two.
  if (!relatedOffers.IsEmpty()) AddOffersColumn<IapPackDetailedViewRelatedIapsData>()->IapsOfferData = relatedOffers;
  Reload();
}

// Gathers tiles from the active cells, so columns that have no cell at the moment add nothing to
// the visibility check.
List<Ref<IapPackView>> IapPackDetailedIapsRowScroller::GetIapPackViews() const {
  List<Ref<IapPackView>> tiles;
  for (const auto view : GetActiveCells<IapPackDetailedViewBase>()) tiles.AddRange(view->GetIapPackViews());
  return tiles;
}

REGISTER(IapPackDetailedList)
REGISTER(IapPackDetailedStrip)
REGISTER(IapPackDetailedInfoRowScroller)
REGISTER(IapPackDetailedIapsRowScroller)

}  // namespace Corvane::World
