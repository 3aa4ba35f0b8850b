/*
 * Writes a heading and fills a fixed set of labels; lines beyond the last label are not shown.
 */
#include "game/showroom/FactCard.h"

#include "engine/ui/Label.h"

namespace Corvane::Showroom {

void FactCard::Show(const std::string& heading, const List<std::string>& lines) {
  _heading->SetText(heading);
  for (int i = 0; i < _lines.Count(); ++i) _lines[i]->SetText(i < lines.Count() ? lines[i] : "");
}

REGISTER(FactCard)

}  // namespace Corvane::Showroom
