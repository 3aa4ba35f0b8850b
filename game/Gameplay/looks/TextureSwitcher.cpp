#include "engine/graphics/Texture.h"
#include "engine/math/Random.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/util/RendererTextureHelper.h"

namespace Corvane::World {

/// Steps several parts of a prop through their pictures together. Which one shows isn't saved.
class TextureSwitcher : public PropTag {
 public:
  struct TextureOptions : Record {
    Ref<RendererTextureHelper> _rendererTextureHelper;
    List<Ref<Texture>> _textureOptions;  // at least as many as the first part has

    FIELDS(Record, _rendererTextureHelper, _textureOptions)
  };

  void SwitchToNext() { SetAllBodyParts(_currentTextureIndex + 1 < GetOptionCount() ? _currentTextureIndex + 1 : 0); }

 private:
  void OnInit(Shared<SavedProp>) override { SetAllBodyParts(_startWithRandom ? Random::Below(GetOptionCount()) : 0); }

  int GetOptionCount() const { return _bodyParts[0]._textureOptions.Count(); }

  void SetAllBodyParts(int index) {
    _currentTextureIndex = index;
    for (const TextureOptions& part : _bodyParts)
      part._rendererTextureHelper->SetMainTexture(part._textureOptions[index]);
  }

  List<TextureOptions> _bodyParts;
  bool _startWithRandom = false;

  int _currentTextureIndex = 0;

  FIELDS(PropTag, _bodyParts, _startWithRandom)
};

REGISTER(TextureSwitcher::TextureOptions)
REGISTER(TextureSwitcher, &TextureSwitcher::SwitchToNext)

}  // namespace Corvane::World
