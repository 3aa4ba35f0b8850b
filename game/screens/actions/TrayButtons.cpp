/*
 * Fills the tray buttons. Each Init loads a sprite through the asset loader, shows it in the
 * button's image and gives the ButtonUI the action or emoji that the button stands for; questions
 * about the pointer go to that same ButtonUI.
 */
#include "game/screens/actions/TrayButtons.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "game/data/actions/CharacterActionBase.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/widgets/ButtonUI.h"

namespace Corvane::World {

void CharacterActionButton::Init(Ref<CharacterActionBase> characterAction, Shared<AssetLoader> assetLoader) {
  _actionImage->SetSprite(assetLoader->Load<Sprite>(characterAction->GetActionSpriteReference()));
  // Must follow SetSprite, since the size is taken from the sprite. The emoji button leaves its
  // image's size alone.
  _actionImage->SetNativeSize();
  _buttonUI->SetData(characterAction);
}

bool CharacterActionButton::IsPointerOverButton() const { return _buttonUI->IsPointerOverButton(); }

void CharacterEmojiButton::Init(Ref<CharacterEmojiEntry> emojiEntry, Shared<AssetLoader> assetLoader) {
  _emojiImage->SetSprite(assetLoader->Load<Sprite>(emojiEntry->_uiEmojiSpriteReference));
  _buttonUI->SetData(emojiEntry);
}

bool CharacterEmojiButton::IsPointerOverButton() const { return _buttonUI->IsPointerOverButton(); }

REGISTER(CharacterActionButton)
REGISTER(CharacterEmojiButton)
REGISTER(ActionsAndEmojisBigButton)

}  // namespace Corvane::World
