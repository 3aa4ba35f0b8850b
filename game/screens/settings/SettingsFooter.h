#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Label;
}

namespace Corvane::World {

class RichTextLinkHelper;

/// The game's name and version, and the legal line with its link.
class SettingsFooter : public Component {
 public:
  static constexpr int MinimumYearValue = 2025;
  static constexpr const char* ThirdPartyContentLinkId = "ThirdPartyContent";

 protected:
  void Started() override;

 private:
  static void OpenThirdPartyContent();

  Ref<Label> _nameVersionLabel;
  Ref<Label> _copyrightInformationLabel;
  Ref<RichTextLinkHelper> _copyrightInformationLabelHelper;

  FIELDS(Component, _nameVersionLabel, _copyrightInformationLabel, _copyrightInformationLabelHelper)
};

}  // namespace Corvane::World
