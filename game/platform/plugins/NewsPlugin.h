#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class INewsPlugin {
 public:
  virtual ~INewsPlugin() = default;
};

/// The publisher's news, which open by themselves or by a button.
class NewsPlugin : public Component, public INewsPlugin {
 public:
  Event<bool> OnAutoNewsReady;
  /// True when it was the news behind the button.
  Event<bool> OnNewsClosed;
  Event<bool> OnManualNewsReady;
  Event<Text> OnManualNewsButtonUpdate;

  void InitNews();
  void OpenManualNews();
  void OpenAutoNews();
  void OnManualNewsButtonImpression();

 private:
  static constexpr const char* Getter = "getPromoNewsManager";

  // The phone's messages.
  void SetNewsReady(const Text& flag);
  void UpdateManualNewsButton(const Text& button);
  void SetNewsClosed(const Text& flag);
  void SetManualNewsReady(const Text& flag);

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
