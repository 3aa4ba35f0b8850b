#include "engine/text/Lines.h"

#include <algorithm>

namespace Engine {
namespace {

constexpr float GapBetweenLines = 0.15f;

// A text must fit the very width that it was measured to have.
constexpr float LineWidthRounding = 0.001f;

/// In right-to-left text a hyphen may stand in a number that is turned round, so only letters count.
bool MayBreakAfter(const std::vector<Letter>& letters, int place) {
  if (letters[place].IsSpace()) return true;

  const auto isAlphabetic = [&](int at) { return at >= 0 && letters[at].Character >= 'A'; };
  return letters[place].Character == '-' && isAlphabetic(place - 1) && isAlphabetic(place + 1);
}

/// As many letters as fit, and at least one.
TextLine FillLine(const std::vector<Letter>& letters, int begin, float width, bool& cutsWord) {
  TextLine line{begin, begin};
  TextLine wholeWords = line;
  float pen = 0;
  for (; !letters[line.End].IsBreak(); ++line.End) {
    const Letter& letter = letters[line.End];
    pen += letter.Advance + (line.End > begin ? letter.Kerning : 0);

    if (!letter.IsSpace() && letter.Advance > 0) {
      if (pen > width + LineWidthRounding && line.Width > 0) {
        if (wholeWords.Width > 0) return wholeWords;
        cutsWord = true;
        return line;
      }
      line.Width = pen;
    }
    if (MayBreakAfter(letters, line.End)) wholeWords = {begin, line.End + 1, line.Width};
  }
  ++line.End;
  return line;
}

void MeasureHeight(const std::vector<Letter>& letters, TextLine& line) {
  // The break counts only for a line that is empty: it may stand outside the tags of the text before it.
  const bool endsInBreak = letters[line.End - 1].IsBreak() && line.End - line.Begin > 1;
  for (int i = line.Begin; i < line.End - endsInBreak; ++i) {
    line.Ascent = std::max(line.Ascent, letters[i].Ascent);
    line.Descent = std::max(line.Descent, letters[i].Descent);
  }
}

}  // namespace

Lines Lines::Break(const std::vector<Letter>& letters, float width, float lineSpacing) {
  Lines lines;
  for (int begin = 0; begin < std::ssize(letters); begin = lines.All.back().End) {
    TextLine line = FillLine(letters, begin, width, lines.CutsWords);
    MeasureHeight(letters, line);

    line.Baseline = line.Ascent;
    if (!lines.All.empty()) {
      const TextLine& above = lines.All.back();
      line.Baseline = above.Baseline + (above.Descent + GapBetweenLines + line.Ascent) * lineSpacing;
    }
    lines.Size = glm::max(lines.Size, Vector2(line.Width, line.Baseline + line.Descent));
    lines.All.push_back(line);
  }
  return lines;
}

}  // namespace Engine
