#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The remote configuration, as the phone downloads it.
class IGridPlugin {
 public:
  Event<Text> OnFreshDataDownload;

  virtual ~IGridPlugin() = default;

  /// The JSON of the last download; absent or blank when there was none.
  virtual Text LoadGridData() = 0;
  /// The phone can't tell whether a download is of any use. It keeps the last one that the game has read whole.
  virtual void KeepGoodGridData(const Text& json) = 0;
  virtual Text LoadGoodGridData() = 0;
};

/// IGridPlugin on the phone.
class GridPlugin : public Component, public IGridPlugin {
 public:
  Text LoadGridData() override;
  void KeepGoodGridData(const Text& json) override;
  Text LoadGoodGridData() override;

 private:
  // The phone's messages.
  void _OnFreshGridDataDownload(const Text& json);

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
