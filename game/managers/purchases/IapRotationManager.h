#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class IapShopListingCategory;
class IapShopRotationListingCategoryGroup;
struct IapOfferData;

/// One category of the shop's top row, with its offers.
struct ListingCategoryOffers {
  Ref<IapShopListingCategory> Category;
  List<Shared<IapOfferData>> Offers;
};

/// Chooses the offers that the shop's top row features, and the one that the world map and the cover page advertise.
/// The choice moves on at every start and after every ten minutes of play. Its positions are saved, and the queries
/// move them too when they find that a sale has begun or ended, or that the featured pack is bought.
class IapRotationManager : public SharedObject {
 public:
  static constexpr float UpdateRotationIndexTimeInSeconds = 600;
  static constexpr const char* BestRotatingGroupId = "BestRotatingRotationGroup";
  static constexpr const char* BestRotatingListingCategoryId = "BestRotatingListingCategory";
  static constexpr int MaxBestRotatingOffersShown = 3;

  // For the developer menu.
  bool _dbgUseCustomRotationTime = false;
  int _dbgCustomRotationTime = 10;  // seconds

  IapRotationManager();

  /// After the remote configuration and the test groups are applied.
  void OnBeforeFirstStateEnter();
  void OnUpdate();
  /// Writes the time played into the saved data; the caller saves.
  void OnPause();
  void OnResume() { _isPaused = false; }

  /// In the order in which they are shown.
  List<ListingCategoryOffers> GetShopTopRowOffersByListingCategory();
  /// The category's id is absent for an offer of the best-rotating group. Callers don't retry.
  bool GetRotationFeaturedIap(Shared<IapOfferData>& offer, Text& listingCategoryId, bool retryAttempt = false);
  /// False while the store offers nothing at all, as before its first answer.
  bool HasNothingLeftToFeature();
  /// Until the next step.
  static void DisableCurrentIapRotationBanner();

 private:
  /// An authored group, as far as it has something to show.
  struct RotationListingCategoryGroup {
    Ref<IapShopRotationListingCategoryGroup> _groupConfig;
    List<Text> _listingCategories;  // ids; never empty
    OrderedMap<Text, List<Text>> _validIapSuffixByListingCategory;

    bool IsBestRotating() const;
    /// False once one of its sales has ended.
    bool IsUpToDate() const;
  };

  struct Featured {
    Text ListingCategoryId;
    Text Suffix;
  };

  bool UpdateValidRotationSuffixesAndUpdateOfferTypeRotationIndex() { return Step(1); }
  /// Builds the groups anew, goes so many ahead, and moves on within that one. False when it has nothing to feature.
  bool Step(int groupsAhead);
  void BuildGroups();
  /// Moves the group's category, and that category's pack, on by so many.
  static Featured MoveToSuffix(const RotationListingCategoryGroup& group, int steps);
  /// Builds the best-rotating list anew, and moves on in it.
  bool UpdateDefaultShopValidRotationSuffixes(int steps = MaxBestRotatingOffersShown);
  bool GetDefaultShopRotationFeaturedIapOfferData(Shared<IapOfferData>& offer);

  /// False when a sale has begun or ended since the groups were built.
  bool IsRotationPriorityListValid() const;
  bool IsIapListingCategoryGroupRotationIndexValid(int index) const;
  bool IsDefaultShopRotationIndexValid(int index) const;
  /// Takes the steps that bring the groups up to date. False while the store offers nothing.
  bool TryGetCurrentGroupIndex(int& index);

  void AddRotationGroupToTopRowList(const RotationListingCategoryGroup& group, List<ListingCategoryOffers>& row);
  /// From the featured one on, and round to the start of the list.
  List<Shared<IapOfferData>> GetBestRotatingOffers();

  List<RotationListingCategoryGroup> _validRotationCategoryGroups;  // the best-rotating one last
  List<Text> _validDefaultShopRotationIapSuffixList;
  bool _isPaused = false;
  float _trackedTime = 0;  // seconds
};

}  // namespace Corvane::World
