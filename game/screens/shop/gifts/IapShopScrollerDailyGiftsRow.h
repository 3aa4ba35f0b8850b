#pragma once

#include "game/screens/shop/gifts/GiftDayView.h"
#include "game/screens/shop/rows/IapShopScrollerRowBase.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

class ButtonUI;

/// The gift of the day with its button; once that is claimed, the days around it and the countdown to the next.
class IapShopScrollerDailyGiftsRow : public IapShopScrollerRowBase {
 public:
  struct GiftSlots {
    int Claimed = 0;
    int Unclaimed = 0;

    bool operator==(const GiftSlots&) const = default;
  };

  /// Past days fill at most half of the slots, unless too few gifts are left for the rest.
  static GiftSlots GetDisplayableClaimedAndUnclaimedGiftSlots(int slots, int claimed, int unclaimed);

  void SetData(Shared<IapShopScrollerRowData> data) override;
  void OnNextGiftBecameClaimable() { ShowClaimButton(true); }

 protected:
  void Enabled() override;
  void Update() override;
  void Disabled() override;

 private:
  void ShowClaimButton(bool animate);
  void SetClaimButtonsInteractable(bool interactable) const;
  void Claim();
  void PopulateGiftDaysUi(bool claiming);
  void SetGiftDayUiData(Ref<GiftDayView> day, Ref<GiftDefinition> gift, ClaimedState claimedState);
  void Tick();

  Ref<GradientQuadImage> _backgroundGradient;
  Ref<SceneObject> _claimUiParent;
  Ref<SceneObject> _giftDaysParent;
  List<Ref<GiftDayView>> _giftDays;
  Ref<Image> _claimButtonGiftImage;
  List<Ref<ButtonUI>> _claimButtons;
  Ref<RectTransform> _revealedGiftPointer;               // anchored like the days
  Ref<TimelineDirectorHelper> _claimButtonShowTimeline;  // shows the button's parent and hides the days
  Ref<TimelineDirectorHelper> _giftRevealTimeline;       // hides the button's parent

  Ref<GiftDefinition> _shownGift;  // told of once a visit: the list keeps this row, and fills it again and again
  Ref<GiftDayView> _nextGiftDayView;
  SimpleTimer _claimTimer;
  std::vector<Connection> _handlers;

  FIELDS(IapShopScrollerRowBase, _backgroundGradient, _claimUiParent, _giftDaysParent, _giftDays, _claimButtonGiftImage,
         _claimButtons, _revealedGiftPointer, _claimButtonShowTimeline, _giftRevealTimeline)
};

}  // namespace Corvane::World
