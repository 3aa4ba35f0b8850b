#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Corvane::World {

class IapShopSpecialSaleListingCategory;

/// Shows how long a sale still lasts, whenever the sales' manager announces it. Without that sale it has no text.
class SpecialEventTimerComponent : public Component {
 public:
  void Init(const Text& eventId);
  /// The clock takes the text's colour.
  void Init(const Text& eventId, Color textColorOverride, Color backgroundColorOverride);
  /// Shows its object for this sale, in the sale's colours or else the authored ones. None hides it.
  void ShowFor(Ref<IapShopSpecialSaleListingCategory> sale);
  void UpdateCountdownTime();

 protected:
  void Enabled() override;
  void Update() override;
  void Disabled() override { _announced.Disconnect(); }

 private:
  struct Colors {
    Color Text;
    Color Clock;
    Color Background;
  };

  void Paint(const Colors& colors);
  void AskForAnnouncement();

  Ref<Label> _timerText;
  Ref<Image> _timerImage;
  Ref<Image> _backgroundImage;

  Text _eventId;
  std::optional<Colors> _authoredColors;  // kept at the first painting
  bool _isAnnouncementDue = false;
  Connection _announced;

  FIELDS(Component, _timerText, _timerImage, _backgroundImage)
};

}  // namespace Corvane::World
