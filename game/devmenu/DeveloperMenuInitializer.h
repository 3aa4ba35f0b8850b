#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Label;
}

namespace Corvane::DeveloperMenu {
class DeveloperMenuComponent;
}

namespace Corvane::World {

class ToggleableComponent;

/// Makes the developer menu and gives it the game's pages. Beside the button that opens it stand version, language,
/// session and time. The start makes one of these if the program was called with --developer.
class DeveloperMenuInitializer : public Component {
 public:
  /// The one that was created last, or none.
  static Ref<DeveloperMenuInitializer> Instance() { return _instance; }

  // Of the button and what stands beside it. Unseen, it still answers fingers.
  bool GetVisible() const;
  void SetVisible(bool visible);

  // Of the language's code.
  bool GetL10NVisible() const;
  void EnableL10NText(bool visible);
  void UpdateL10NText();

  void OpenDeveloperMenu();

 protected:
  void Created() override;
  void Started() override;
  void Update() override;

 private:
  static inline Ref<DeveloperMenuInitializer> _instance;

  Ref<DeveloperMenu::DeveloperMenuComponent> _developerMenuComponent;  // the template
  Ref<Label> _versionText;
  Ref<Label> _localizationText;
  Ref<Label> _sessionTimeText;
  Ref<Label> _timestampText;
  Ref<ToggleableComponent> _toggleableComponent;

  double _lastDurationUpdateTime = -1;  // seconds of game time

  FIELDS(Component, _developerMenuComponent, _versionText, _localizationText, _sessionTimeText, _timestampText,
         _toggleableComponent)
};

}  // namespace Corvane::World
