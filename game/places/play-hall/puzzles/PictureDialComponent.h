#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class TimelineRendererShaderComponent;

/// The pictures that one wheel can show.
class DialGameObject : public Record {
 public:
  List<Ref<SceneObject>> _gameObjects;

  FIELDS(Record, _gameObjects)
};

class DialResultsList : public Record {
 public:
  List<int> _dialIndexes;  // for each wheel, its picture
  int _resultIndex = 0;    // a note of the author's

  FIELDS(Record, _dialIndexes, _resultIndex)
};

/// Spins to another result by chance. All its pictures are authored inactive, and the timeline exchanges them: its
/// tracks "CurrentDialGameObjectN" and "NewDialGameObjectN" get those of wheel N, "CurrentImageGameObject" and
/// "NewImageGameObject" the results' objects, "CurrentImageSprite" and "NewImageSprite" their shader components.
class PictureDialComponent : public PropTag {
 public:
  /// Ignored during a spin.
  void SpinDial();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;

 private:
  static std::string GetCurrentTrack(int wheel);
  static std::string GetNewTrack(int wheel);
  Ref<SceneObject> GetPicture(int result, int wheel) const;
  void BindTracks(int oldResult, int newResult);

  List<DialGameObject> _dialGameObjects;
  List<Ref<TimelineRendererShaderComponent>> _resultSpriteObjects;
  List<DialResultsList> _dialResults;
  Ref<TimelineDirector> _timelineDirector;

  int _currentResultIndex = 0;

  FIELDS(PropTag, _dialGameObjects, _resultSpriteObjects, _dialResults, _timelineDirector)
};

}  // namespace Corvane::World
