/*
 * Tells a reached marker and then the receivers in the order they were added.
 */
#include "engine/timeline/PlayableOutput.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/timeline/Marker.h"

namespace Engine {

void PlayableOutput::AddReceiver(Ref<INotificationReceiver> receiver) {
  if (receiver && std::ranges::count(_receivers, receiver) == 0) _receivers.push_back(receiver);
}

void PlayableOutput::Notify(Ref<Playable> origin, Ref<Marker> marker) {
  Barrier([&] { marker->Reached(origin->GetGraph()); });
  // Size and life are asked anew each round, since a receiver may add another or destroy this
  // output.
  for (size_t i = 0; i < _receivers.size() && IsAlive(); ++i) {
    if (Ref<INotificationReceiver> receiver = _receivers[i]) Barrier([&] { receiver->OnNotify(origin, marker); });
  }
}

}  // namespace Engine
