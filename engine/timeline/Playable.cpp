/*
 * Moves a node's time and hands the graph's calls down its tree. Advance moves a root by its
 * speed, while Place gives a node its time from outside. A mark remembers whether a node has heard
 * Playing, so that Playing and Paused come in turn, however often Sync or Pause is called.
 */
#include "engine/timeline/Playable.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/timeline/PlayableGraph.h"

namespace Engine {

void Playable::SetTime(double time) {
  _time = time;
  _wasTimeSet = true;
  if (!_propagatesTime) return;
  for (Playable* input : _inputs) input->SetTime(time);
}

void Playable::Play() {
  _isPlaying = true;
  if (_isRoot && _graph->HasBegun()) TellPlaying();
}

void Playable::Pause() {
  _isPlaying = false;
  TellPaused();
}

bool Playable::HasWeightedInput() const {
  return std::ranges::any_of(_inputs, [](const Playable* input) { return input->_weight > 0; });
}

void Playable::AddInput(Ref<Playable> input) {
  // Taking it off the roots is also the test: a node that has a parent is no root, so the graph
  // stays a tree.
  if (input == this || std::erase(_graph->_roots, &*input) == 0) {
    throw ArgumentError("An input must be another root of the same graph.");
  }
  input->_isRoot = false;
  _inputs.push_back(input.Get());
}

void Playable::Place(double time, float weight, bool isActive) {
  _time = time;
  _weight = weight;
  _isActive = isActive;
}

Playable& Playable::InputAt(int index) const {
  if (index < 0 || index >= GetInputCount()) ThrowOutOfRange(index, GetInputCount());
  return *_inputs[index];
}

void Playable::Advance(float deltaTime) {
  const bool moves = _isPlaying && !_isDone;
  _frame = {.DeltaTime = moves ? deltaTime : 0, .IsSeek = _wasTimeSet, .IsPlaying = moves};
  // The pause is tested first, so a time set during it stays marked until the first frame that
  // plays, which shows it unmoved.
  if (!_isPlaying || std::exchange(_wasTimeSet, false) || _isDone) return;

  // At 1.9 of 2 seconds, a delta of 0.2 stops at 2 and marks the root done; running backwards
  // stops at 0 without the mark.
  _time = std::clamp(_time + static_cast<double>(deltaTime) * _speed, 0.0, _duration);
  _isDone = _time >= _duration && _speed >= 0;
}

void Playable::TellStarted() {
  if (_graph && _graph->HasBegun()) Barrier([&] { GraphStarted(); });
  for (Playable* input : _inputs) input->TellStarted();
}

void Playable::TellStopped() {
  std::for_each(_inputs.rbegin(), _inputs.rend(), [](Playable* input) { input->TellStopped(); });
  if (_graph && !_graph->HasBegun()) Barrier([&] { GraphStopped(); });
}

void Playable::TellDestroyed() {
  std::for_each(_inputs.rbegin(), _inputs.rend(), [](Playable* input) { input->TellDestroyed(); });
  Barrier([&] { Destroyed(); });
  Retire();
}

void Playable::TellPlaying() {
  if (!std::exchange(_hasHeardPlaying, true)) Barrier([&] { Playing(); });
}

void Playable::TellPaused() {
  // The mark goes first, so a handler that pauses again finds nothing left to tell.
  if (!std::exchange(_hasHeardPlaying, false)) return;
  for (Playable* input : _inputs) input->TellPaused();
  Barrier([&] { Paused(); });
}

void Playable::Sync(bool isParentPlaying) {
  if (!isParentPlaying || !_isPlaying || !_isActive) return TellPaused();
  TellPlaying();

  // A clip that ends hears it before the one that follows it begins.
  for (Playable* input : _inputs) {
    if (!input->_isActive) input->TellPaused();
  }
  // Passes the mark and not true, since a Playing handler may have paused this node.
  for (Playable* input : _inputs) input->Sync(_hasHeardPlaying);
}

}  // namespace Engine
