/*
 * Keeps a list of handlers for each link id and, on a click, looks up the link and runs its list.
 */
#include "game/presentation/widgets/RichTextLinkHelper.h"

#include "engine/graphics/Camera.h"
#include "engine/ui/Label.h"

namespace Corvane::World {

void RichTextLinkHelper::RegisterLinkPressedHandler(const Text& linkId, std::function<void()> handler) {
  _linkIdToHandlers.TryAdd(linkId, {});
  _linkIdToHandlers[linkId].Add(std::move(handler));
}

void RichTextLinkHelper::OnPointerClick(const PointerEvent& event) {
  if (_linkIdToHandlers.IsEmpty()) return;

  const Text linkId = _text->FindLinkAt(event.PressPosition, event.PressCamera);
  if (!linkId || !_linkIdToHandlers.ContainsKey(linkId)) return;
  // Runs over a copy, so a handler may register another for the same link; the new one waits for
  // the next click.
  for (const auto& handler : _linkIdToHandlers[linkId].Clone()) handler();
}

REGISTER(RichTextLinkHelper)

}  // namespace Corvane::World
