#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Label;
}

namespace Corvane::World {

class SubscriptionVideo;

/// The subscription's picture or film with its prices, on the cover page and on its own page.
class SubscriptionView : public Component {
 public:
  /// Initializes, or hides the prices while the store has told none.
  void Refresh();
  void Initialize();
  void HidePricesText() { ShowPrices(false); }
  void PlayVideo(bool forcePrepare);
  void StopVideo();

 private:
  void ShowPrices(bool areShown);

  Ref<Label> _priceOneText;  // of a month, or of the first
  Ref<Label> _priceTwoText;  // after the first month
  Ref<SubscriptionVideo> _video;

  FIELDS(Component, _priceOneText, _priceTwoText, _video)
};

}  // namespace Corvane::World
