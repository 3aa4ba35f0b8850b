#include <optional>

#include "engine/graphics/Material.h"
#include "engine/graphics/Png.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/drops/PotentialDropTags.h"
#include "game/Gameplay/drops/RaycastSource.h"
#include "game/Gameplay/painting/MaskedDrawableItem.h"
#include "game/Gameplay/painting/TextureDrawTool.h"
#include "game/Gameplay/whiteboard/WhiteboardComponent.h"
#include "game/data/saved/SavedProp.h"
#include "game/log/CvLog.h"
#include "game/managers/saving/UserCreatedTexturesManager.h"

namespace Corvane::World {

/// An egg that is drawn on by the pen that hovers over it, in that pen's colour. Of two pens the later one draws.
class EggDrawingController : public PropTag {
 protected:
  void OnInit(Shared<SavedProp> savedProp) override {
    UntilDespawn(_potentialDropComponent->OnPotentialDropStarted.Add(this, &EggDrawingController::HandlePenArrived));
    UntilDespawn(
        _potentialDropComponent->OnPotentialDropEnded.Add(this, [this](Ref<RaycastSource> source, Ref<RaycastTarget>) {
          if (source != _currentPenSource) return;
          DrawToPen();  // a quick one is far beyond the egg already
          _currentPenSource = nullptr;
        }));
    _maskedDrawableItem->Initialize();
    if (savedProp) Restore(savedProp->UserGeneratedTexture);
  }

  void Update() override {
    if (_currentPenSource) DrawToPen();
  }

  void OnSave(Shared<SavedProp> savedProp) override {
    if (_isChanged) Store();
    savedProp->UserGeneratedTexture = _drawing;
  }

  void OnDespawn() override {
    _currentPenSource = nullptr;
    if (_drawMaterial) _drawMaterial->Unload();
    _drawMaterial = nullptr;
  }

 private:
  void DrawToPen() {
    const Vector3 position = _currentPenSource->GetTransform()->GetPosition();
    if (glm::distance(position, _previousPenPosition) <= _maskedDrawableItem->GetSpacing()) return;

    _maskedDrawableItem->ApplyPaint(_drawTool, _previousPenPosition, position);
    _previousPenPosition = position;
    _isChanged = true;
  }

  void HandlePenArrived(Ref<RaycastSource> source, Ref<RaycastTarget>) {
    const Ref<PropComponent> pen = source->GetProp();
    const Ref<WhiteboardBrushComponent> brush = pen->GetTag<WhiteboardBrushComponent>();
    if (!brush || !Passes(_condition, GetProp(), pen)) return;

    if (!_drawMaterial) _drawMaterial = _defaultDrawMaterial->Clone();
    _drawMaterial->SetColor(BaseProperties::Tint, brush->GetBrush().GetColor());
    _drawTool->SetConfiguration(_drawMaterial, Vector2(_brushSize), _drawTool->GetSpacing());
    _currentPenSource = source;
    _previousPenPosition = source->GetTransform()->GetPosition();
  }

  /// Reading the picture back takes a while, and the game saves often: it is done only after a stroke.
  void Store() {
    const std::string png = ToFile(_maskedDrawableItem->GetTextureBytes());
    try {
      UserCreatedTexturesManager::TryTrim(1);
      const Text hash = UserCreatedTexturesManager::Save(png);
      _drawing = MakeShared<SavedTextureData>(_maskedDrawableItem->GetTextureWidth(),
                                              _maskedDrawableItem->GetTextureHeight(), hash);
      _file.emplace(hash);
      _isChanged = false;
    } catch (const std::exception& error) {
      CvLog::Report.NotifyException(Error(error.what()));  // the next save tries again
    }
  }

  /// A drawing that can't be read now is missing, but not forgotten.
  void Restore(Shared<SavedTextureData> drawing) {
    if (!drawing || !drawing->Hash) return;
    _drawing = drawing;
    _file.emplace(drawing->Hash);
    try {
      const auto png = UserCreatedTexturesManager::Load(drawing->Hash);
      if (png) _maskedDrawableItem->LoadTexture(ToBytes(*png), drawing->Width, drawing->Height);
    } catch (const std::runtime_error&) {
      CvLog::Report.NotifyException(std::current_exception());
    }
  }

  Ref<PotentialDropActionComponent> _potentialDropComponent;
  Ref<TextureDrawer::MaskedDrawableItem> _maskedDrawableItem;
  Ref<Material> _defaultDrawMaterial;
  float _brushSize = 20;  // pixels of the drawing
  Shared<PropInteractionCondition> _condition;

  Shared<TextureDrawTool> _drawTool = MakeShared<TextureDrawTool>();
  Ref<Material> _drawMaterial;
  Ref<RaycastSource> _currentPenSource;
  Vector3 _previousPenPosition;
  Shared<SavedTextureData> _drawing;  // as its file was last written or read
  std::optional<UserCreatedTexturesManager::Hold> _file;
  bool _isChanged = false;

  FIELDS(PropTag, _potentialDropComponent, _maskedDrawableItem, _defaultDrawMaterial, _brushSize, _condition)
};

REGISTER(EggDrawingController)

}  // namespace Corvane::World
