/*
 * Describes the row of a sale: the authored look of its banner, cover page, badge and timer, on
 * top of what every row has, and the state of the sale itself. The look can only be read. The
 * packs, the end time and the remaining time can be changed from outside, and the object keeps
 * them for its readers. Neither time is worked out here, so each is as fresh as the last call of
 * its setter. The packs start as authored and are replaced through TrySetIapListingEntries, unless
 * the static flag is set.
 */
#pragma once

#include <optional>

#include "engine/assets/AssetReference.h"
#include "engine/core/DateTime.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "game/data/shop/IapShopListingCategory.h"

namespace Corvane::World {

struct IapListingEntry;

/// The row of a sale, with its banner, its discount badge and its timer.
class IapShopSpecialSaleListingCategory : public IapShopListingCategory {
 public:
  /// The insets of the banner's picture.
  struct BannerSpriteOffsets : Record {
    float _left = 0;
    float _right = 0;
    float _top = 0;
    float _bottom = 0;

    FIELDS(Record, _left, _right, _top, _bottom)
  };

  /// False, and no change, for a sale that keeps its authored packs.
  bool TrySetIapListingEntries(List<Shared<IapListingEntry>> entries);

  /// Unix milliseconds.
  int64_t GetEndTimeMillis() const { return _endTimeMillis; }
  // Changes the end only. The remaining time is a value of its own and has to be set as well.
  void SetEndTimeMillis(int64_t endTimeMillis) { _endTimeMillis = endTimeMillis; }
  /// Absent unless the sale is running.
  std::optional<TimeSpan> GetCurrentRemainingTimeSpan() const { return _currentRemainingTimeSpan; }
  // Pass an empty optional when the sale stops. A value that is set doesn't count down by itself.
  void SetCurrentRemainingTimeSpan(std::optional<TimeSpan> remaining) { _currentRemainingTimeSpan = remaining; }

  // In the language that is selected now.
  std::string GetBannerText() const;
  std::string GetCoverPageTitle() const;

  /// Left, right, top, bottom.
  Vector4 GetBannerSpriteOffsetValues() const;

  Color GetBannerTextColor() const { return _bannerTextColor; }
  AssetReference GetBannerSprite() const { return _bannerSprite; }
  AssetReference GetArrowSprite() const { return _arrowSprite; }
  AssetReference GetBannerArrowTextMaterial() const { return _bannerArrowTextMaterial; }
  Color GetBannerArrowTextColor() const { return _bannerArrowTextColor; }
  // The two colours below are returned whatever this says, so ask it first.
  bool GetOverrideIapShopHeaderTimerColors() const { return _overrideIapShopHeaderTimerColors; }
  Color GetTimerTextColorOverride() const { return _timerTextColorOverride; }
  Color GetTimerBackgroundColorOverride() const { return _timerBackgroundColorOverride; }
  bool GetHideShopTitleIcon() const { return _hideShopTitleIcon; }
  AssetReference GetTitleTextIcon() const { return _titleTextIcon; }
  float GetTitleIconYOffset() const { return _titleIconYOffset; }
  Color GetCoverPageBannerColor() const { return _coverPageBannerColor; }
  // The getters of the badge don't look at this flag, so the caller has to.
  bool GetShowDiscountText() const { return _showDiscountText; }
  AssetReference GetCoverPageCharacterCreative() const { return _coverPageCharacterCreative; }
  AssetReference GetVFXPrefabReference() const { return _vfxPrefabReference; }
  AssetReference GetDiscountBadgeSprite() const { return _discountBadgeSprite; }
  AssetReference GetDiscountBadgeFontMaterial() const { return _discountBadgeFontMaterial; }
  Vector2 GetDiscountBadgeTextOffset() const { return _discountBadgeTextOffset; }
  Vector3 GetDiscountBadgeTextRotation() const { return _discountBadgeTextRotation; }
  Color GetDiscountBadgeFontColor() const { return _discountBadgeFontColor; }
  // There is no flag for these two, unlike the timer's colours.
  AssetReference GetBoxSpriteOverrideBig() const { return _boxSpriteOverrideBig; }
  AssetReference GetBoxSpriteOverrideSmall() const { return _boxSpriteOverrideSmall; }
  // The authored packs, or those of the last list that was accepted.
  ReadOnlyList<Shared<IapListingEntry>> GetIapListingEntries() const { return _iapListingEntries; }

 private:
  Color _bannerTextColor;
  AssetReference _bannerSprite;
  // Held by value, so there is always a set of insets. Without authored ones all four are 0.
  BannerSpriteOffsets _bannerSpriteOffsets;
  AssetReference _arrowSprite;
  AssetReference _bannerArrowTextMaterial;
  Color _bannerArrowTextColor;
  Text _bannerTextLocalizationKey;
  bool _overrideIapShopHeaderTimerColors = false;  // by the next two
  Color _timerTextColorOverride;
  Color _timerBackgroundColorOverride;
  bool _hideShopTitleIcon = false;
  AssetReference _titleTextIcon;
  float _titleIconYOffset = 0;
  Color _coverPageBannerColor;
  // On unless the author turns it off.
  bool _showDiscountText = true;
  Text _coverPageTitleLocalizationKey;
  AssetReference _coverPageCharacterCreative;
  AssetReference _vfxPrefabReference;
  AssetReference _discountBadgeSprite;
  AssetReference _discountBadgeFontMaterial;
  Vector2 _discountBadgeTextOffset;
  Vector3 _discountBadgeTextRotation;
  Color _discountBadgeFontColor;
  AssetReference _boxSpriteOverrideBig;
  AssetReference _boxSpriteOverrideSmall;
  bool _useStaticIapList = false;
  List<Shared<IapListingEntry>> _iapListingEntries;

  // Counted from the start of 1970 in UTC, so 86,400,000 is one day later. It is 0 until it is
  // set.
  int64_t _endTimeMillis = 0;
  std::optional<TimeSpan> _currentRemainingTimeSpan;

  // The end time and the remaining time are left out, as they come from their setters and aren't
  // authored.
  FIELDS(IapShopListingCategory, _bannerTextColor, _bannerSprite, _bannerSpriteOffsets, _arrowSprite,
         _bannerArrowTextMaterial, _bannerArrowTextColor, _bannerTextLocalizationKey, _overrideIapShopHeaderTimerColors,
         _timerTextColorOverride, _timerBackgroundColorOverride, _hideShopTitleIcon, _titleTextIcon, _titleIconYOffset,
         _coverPageBannerColor, _showDiscountText, _coverPageTitleLocalizationKey, _coverPageCharacterCreative,
         _vfxPrefabReference, _discountBadgeSprite, _discountBadgeFontMaterial, _discountBadgeTextOffset,
         _discountBadgeTextRotation, _discountBadgeFontColor, _boxSpriteOverrideBig, _boxSpriteOverrideSmall,
         _useStaticIapList, _iapListingEntries)
};

}  // namespace Corvane::World
