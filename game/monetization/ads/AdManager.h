#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::Enterprise {

class IAdPlugin;

/// Tells whether the phone shows ads to this user.
class AdManager : public SharedObject {
 public:
  explicit AdManager(Ref<IAdPlugin> adPlugin) : _adPlugin(adPlugin) {}

  bool GetAdsEnabled() const;

 private:
  Ref<IAdPlugin> _adPlugin;
};

}  // namespace Corvane::Enterprise
