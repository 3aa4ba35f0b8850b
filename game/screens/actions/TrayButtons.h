#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Image;
}

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class ButtonUI;
class CharacterActionBase;
class CharacterEmojiEntry;

/// One action on the panel. Its click hands the action to the location's screen.
class CharacterActionButton : public Component {
 public:
  void Init(Ref<CharacterActionBase> characterAction, Shared<AssetLoader> assetLoader);
  bool IsPointerOverButton() const;

 private:
  Ref<ButtonUI> _buttonUI;
  Ref<Image> _actionImage;

  FIELDS(Component, _buttonUI, _actionImage)
};

/// One emoji on the panel. Its click hands the emoji to the location's screen.
class CharacterEmojiButton : public Component {
 public:
  void Init(Ref<CharacterEmojiEntry> emojiEntry, Shared<AssetLoader> assetLoader);
  bool IsPointerOverButton() const;

 private:
  Ref<ButtonUI> _buttonUI;
  Ref<Image> _emojiImage;

  FIELDS(Component, _buttonUI, _emojiImage)
};

/// Marks the button that opens and shuts the panel.
class ActionsAndEmojisBigButton : public Component {
  FIELDS(Component)
};

}  // namespace Corvane::World
