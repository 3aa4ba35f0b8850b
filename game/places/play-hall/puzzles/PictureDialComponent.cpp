/*
 * Shows one of several results, each made of one picture per wheel and a result image, and spins
 * to another through a timeline. The index of the result is all that is saved; pictures are looked
 * up from it. A spin binds the old and new objects to named tracks, then builds a player and
 * starts it.
 */
#include "game/places/play-hall/puzzles/PictureDialComponent.h"

#include "engine/math/Random.h"
#include "game/data/saved/SavedProp.h"
#include "game/media/materials/TimelineShaderComponent.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void PictureDialComponent::OnInit(Shared<SavedProp> savedProp) {
  const int saved = savedProp && savedProp->PictureDial ? savedProp->PictureDial->CurrentDialResultIndex : 0;
  // An index outside the list falls back to 0, such as 7 saved for a dial that has five results.
  _currentResultIndex = saved >= 0 && saved < _dialResults.Count() ? saved : 0;

  for (int wheel = 0; wheel < _dialGameObjects.Count(); ++wheel)
    GetPicture(_currentResultIndex, wheel)->SetActive(true);
  _resultSpriteObjects[_currentResultIndex]->GetOwner()->SetActive(true);
}

void PictureDialComponent::OnSave(Shared<SavedProp> savedProp) {
  savedProp->PictureDial = MakeShared<SavedPictureDialTag>();
  savedProp->PictureDial->CurrentDialResultIndex = _currentResultIndex;
}

std::string PictureDialComponent::GetCurrentTrack(int wheel) { return "CurrentDialGameObject" + std::to_string(wheel); }

std::string PictureDialComponent::GetNewTrack(int wheel) { return "NewDialGameObject" + std::to_string(wheel); }

Ref<SceneObject> PictureDialComponent::GetPicture(int result, int wheel) const {
  return _dialGameObjects[wheel]._gameObjects[_dialResults[result]._dialIndexes[wheel]];
}

void PictureDialComponent::SpinDial() {
  if (_timelineDirector->GetPlayer()->GetState() == GraphPlaybackState::Playing) return;

  const int old = _currentResultIndex;
  const int drawn = Random::Below(_dialResults.Count());
  // Drawing the old result again moves on to the next, wrapping round: with five results, 4 drawn
  // after 4 gives 0. The index changes before the timeline plays, so a save during the spin stores
  // the new result.
  _currentResultIndex = drawn != old ? drawn : (old + 1) % _dialResults.Count();

  BindTracks(old, _currentResultIndex);
  const Shared<ITimelineDirector> player = _timelineDirector->BuildPlayer();
  for (int wheel = 0; wheel < _dialGameObjects.Count(); ++wheel) {
    // Two results may share a picture on a wheel. That wheel's tracks are then muted and unbound,
    // so that the picture isn't swapped with itself.
    const bool stays = GetPicture(old, wheel) == GetPicture(_currentResultIndex, wheel);
    player->SetTrackMute(GetCurrentTrack(wheel), stays);
    player->SetTrackMute(GetNewTrack(wheel), stays);
  }
  player->PlayFromStart();
}

// Runs before BuildPlayer, so the player is built with the new bindings. The track names must
// match those in the timeline.
void PictureDialComponent::BindTracks(int oldResult, int newResult) {
  for (int wheel = 0; wheel < _dialGameObjects.Count(); ++wheel) {
    const Ref<SceneObject> from = GetPicture(oldResult, wheel), to = GetPicture(newResult, wheel);
    _timelineDirector->SetTrackBinding(GetCurrentTrack(wheel), from == to ? nullptr : from);
    _timelineDirector->SetTrackBinding(GetNewTrack(wheel), from == to ? nullptr : to);
  }
  _timelineDirector->SetTrackBinding("CurrentImageGameObject", _resultSpriteObjects[oldResult]->GetOwner());
  _timelineDirector->SetTrackBinding("NewImageGameObject", _resultSpriteObjects[newResult]->GetOwner());
  _timelineDirector->SetTrackBinding("CurrentImageSprite", _resultSpriteObjects[oldResult]);
  _timelineDirector->SetTrackBinding("NewImageSprite", _resultSpriteObjects[newResult]);
}

REGISTER(DialGameObject)
REGISTER(DialResultsList)
REGISTER(PictureDialComponent, &PictureDialComponent::SpinDial)

}  // namespace Corvane::World
