#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class IAdPlugin;

/// Tells whether the phone shows ads to this user.
class AdManager : public SharedObject {
 public:
  Event<bool> OnAdsEnabledChanged;

  explicit AdManager(Ref<IAdPlugin> adPlugin);

  bool GetAdsEnabled() const;

 private:
  Ref<IAdPlugin> _adPlugin;
};

}  // namespace Corvane::Enterprise
