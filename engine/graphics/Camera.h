#pragma once

#include <vector>

#include "engine/core/Event.h"
#include "engine/math/Bounds.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"

namespace Engine {

class DrawList;
class RenderTexture;
class Scenery;
struct Shot;

/// What a camera wipes before it draws. `Color` wipes the stencil buffer too.
ENUM(ClearMode, Color, Stencil, Nothing);

/// At `End` the target holds all that the camera drew.
ENUM(RenderStage, BeforeCulling, BeforeOpaque, AfterOpaque, BeforeBlended, AfterBlended, End);

struct Ray {
  Vector3 Origin;
  Vector3 Direction;
};

/// Shows what lies along its z axis, without perspective, on the screen or in a texture. Screen points are pixels from
/// the target's bottom left, viewport points run from 0 to 1; the z of both is the distance from the camera.
class Camera : public Component {
 public:
  /// Raised through a barrier while the camera draws. What a handler adds to the list is painted at that stage.
  Event<RenderStage, DrawList&> OnRenderStage;

  Camera();

  /// Those that are enabled on an active object, in the order in which they draw.
  static List<Ref<Camera>> GetAll();
  /// The first one that draws to the screen, or none.
  static Ref<Camera> GetMain();
  /// The last one that draws objects of this layer to the screen, or none.
  static Ref<Camera> FindShowing(int layer);

  /// A camera of greater depth draws later.
  float GetDepth() const { return _depth; }
  void SetDepth(float depth) { _depth = depth; }
  /// Half the height of the view, in world units.
  float GetOrthographicSize() const { return _orthographicSize; }
  void SetOrthographicSize(float size) { _orthographicSize = size; }
  /// Width by height: the target's, unless one above 0 is set.
  float GetAspect() const;
  void SetAspect(float aspect) { _aspect = aspect; }
  /// Slants the picture: a point rises by this many half heights for each unit that it lies right of the middle. The
  /// conversions below take no notice.
  float GetShear() const { return _shear; }
  void SetShear(float shear) { _shear = shear; }
  ClearMode GetClearMode() const { return _clearMode; }
  void SetClearMode(ClearMode clearMode) { _clearMode = clearMode; }
  Color GetBackgroundColor() const { return _backgroundColor; }
  void SetBackgroundColor(Color color) { _backgroundColor = color; }
  /// One bit for each layer that it sees.
  int GetLayers() const { return _layers; }
  void SetLayers(int layers) { _layers = layers; }
  bool SeesLayer(int layer) const;
  /// None stands for the screen. A camera whose texture is gone draws nothing.
  Ref<RenderTexture> GetTargetTexture() const { return _targetTexture; }
  void SetTargetTexture(Ref<RenderTexture> texture) { _targetTexture = texture; }
  bool DrawsToScreen() const { return !_targetTexture.IsSet(); }

  Vector2 GetPixelSize() const;
  /// Width and height of the view, in world units.
  Vector2 GetViewSize() const;

  Vector3 WorldToViewportPoint(Vector3 point) const;
  Vector3 ViewportToWorldPoint(Vector3 point) const;
  Vector3 ScreenToViewportPoint(Vector3 point) const;
  Vector3 ViewportToScreenPoint(Vector3 point) const;
  Vector3 WorldToScreenPoint(Vector3 point) const { return ViewportToScreenPoint(WorldToViewportPoint(point)); }
  Vector3 ScreenToWorldPoint(Vector3 point) const { return ViewportToWorldPoint(ScreenToViewportPoint(point)); }
  Vector2 WorldToScreenPoint(Vector2 point) const { return WorldToScreenPoint(Vector3(point, 0)); }
  Vector2 ScreenToWorldPoint(Vector2 point) const { return ScreenToWorldPoint(Vector3(point, 0)); }
  /// Starts on the near plane.
  Ray ScreenPointToRay(Vector2 point) const;
  /// Whether some of the box is in view, between the near and the far plane.
  bool Sees(const Bounds& bounds) const;

  /// Draws now, also when it is switched off or the program is headless.
  void Render();

  /// For the engine, which draws what several cameras show at once: collects all that this one draws before the last
  /// stage. False when that is nothing.
  bool Collect(Shot& shot, Scenery& scenery);
  /// For the engine: raises the last stage, once the shot has been drawn. Its list then holds what comes on top.
  void Finish(Shot& shot);

 private:
  struct Seen;
  struct SeenSpace;

  Matrix4 GetWorldToView() const;
  Matrix4 GetWorldToTarget() const;
  bool Reach(RenderStage stage, DrawList& list);
  bool CollectStages(Shot& shot, Scenery& scenery);
  SeenSpace GetSeenSpace() const;
  std::vector<Seen> FindSeenInOrder(Scenery& scenery) const;
  void Draw(Shot& shot) const;

  float _orthographicSize = 4.8f;
  float _aspect = 0;
  float _depth = 0;
  float _nearPlane = -1000;  // distances; by default a camera sees behind itself too
  float _farPlane = 1000;
  ClearMode _clearMode = ClearMode::Color;
  Color _backgroundColor = Color::Black;
  int _layers = ~0;
  Ref<RenderTexture> _targetTexture;

  float _shear = 0;
  bool _isRendering = false;

  FIELDS(Component, _orthographicSize, _aspect, _depth, _nearPlane, _farPlane, _clearMode, _backgroundColor, _layers,
         _targetTexture)
};

}  // namespace Engine
