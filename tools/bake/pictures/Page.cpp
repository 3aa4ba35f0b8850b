/*
 * Packs pictures into shared textures and draws these. Pack keeps a list of free gaps, puts each
 * picture into one and splits what remains of it; Draw then rasterises each picture and copies it
 * to its place with its edge repeated around it. The places that Pack gives out leave room for
 * this bleed, and CopyWithBleed writes into it without checking.
 */
#include "tools/bake/pictures/Page.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstring>

namespace Bake {
namespace {

// So that a folder fits on one page, and all of it can be drawn by one call.
constexpr int WidestPage = 2048;
constexpr int HighestPage = 4096;

/// A free rectangle of a page.
struct PageGap {
  size_t PageIndex;
  int X;
  int Y;
  int Width;
  int Height;
};

/// The lowest gap of the first page that has room.
auto FindPageGap(std::vector<PageGap>& gaps, int width, int height) {
  auto best = gaps.end();
  for (auto gap = gaps.begin(); gap != gaps.end(); ++gap) {
    if (gap->Width < width || gap->Height < height) continue;
    // The strict comparison keeps the earlier of two gaps that are equally low.
    if (best == gaps.end() || std::tie(gap->PageIndex, gap->Y) < std::tie(best->PageIndex, best->Y)) best = gap;
  }
  return best;
}

void CopyWithBleed(const Page::Place& place, int bleed, int pageWidth, char* page) {
  const int width = place.Shown.Width;
  const int height = place.Shown.Height;
  const std::vector<uint32_t> pixels = place.Shown.Rasterise();

  for (int row = -bleed; row < height + bleed; ++row) {
    // Pages start with the bottom row, pictures with the top one. Clamping repeats the edge rows:
    // at a height of 10, row -1 reads the same source row 9 as row 0.
    const uint32_t* from = pixels.data() + (height - 1 - std::clamp(row, 0, height - 1)) * width;
    char* to = page + ((place.Y + row) * pageWidth + place.X) * 4;
    std::memcpy(to, from, width * 4);
    // Also done for the repeated rows, which fills the corners of the bleed.
    for (int step = 1; step <= bleed; ++step) {
      std::memcpy(to - step * 4, from, 4);
      std::memcpy(to + (width - 1 + step) * 4, from + width - 1, 4);
    }
  }
}

}  // namespace

std::vector<Page> Page::Pack(std::vector<Picture> pictures) {
  // Tallest first, because the gap beside a picture is only as high as that picture, and what
  // follows then fits. Equal heights keep their order, so the same input gives the same pages.
  std::ranges::stable_sort(pictures, std::greater(), &Picture::Height);

  const int bleed = Page().Bleed;
  std::vector<Page> pages;
  std::vector<PageGap> gaps;
  for (Picture& picture : pictures) {
    const int width = picture.Width + 2 * bleed;
    const int height = picture.Height + 2 * bleed;

    // A new page, which is used if no gap fits. It grows to the size of an oversized picture, so
    // there is room for that too.
    PageGap gap = {pages.size(), 0, 0, std::max(width, WidestPage), std::max(height, HighestPage)};
    if (const auto found = FindPageGap(gaps, width, height); found != gaps.end()) {
      gap = *found;
      gaps.erase(found);
    } else {
      pages.emplace_back();
    }
    // The rest is split in two, beside and above: 100 by 50 taken from an empty page of 2048 by
    // 4096 leaves 1948 by 50 and 2048 by 4046.
    gaps.push_back({gap.PageIndex, gap.X + width, gap.Y, gap.Width - width, height});
    gaps.push_back({gap.PageIndex, gap.X, gap.Y + height, gap.Width, gap.Height - height});

    Page& page = pages[gap.PageIndex];
    page.Places.push_back({std::move(picture), gap.X + bleed, gap.Y + bleed});
    // The page becomes only as large as what lies on it.
    page.Width = std::max(page.Width, gap.X + width);
    page.Height = std::max(page.Height, gap.Y + height);
  }
  return pages;
}

Page Page::Alone(Picture picture) {
  // The initialisers run in order, so both sides are read before the picture is moved away.
  return {.Width = picture.Width, .Height = picture.Height, .Bleed = 0, .Places = {{std::move(picture), 0, 0}}};
}

std::string Page::Describe() const {
  std::string description = fmt::format("strips {} {} {}\n", Width, Height, Bleed);
  for (const Place& place : Places) {
    const char* form = place.Shown.SilhouetteScale > 0 ? "silhouette" : place.Shown.IsTrimmed ? "true" : "false";
    description += fmt::format("{} {} {} {}\n", place.X, place.Y, form, place.Shown.Svg);
  }
  return description;
}

std::string Page::Draw() const {
  // The cast comes first so that the product is not computed as int. Zero bytes leave the space
  // between pictures transparent.
  std::string pixels(static_cast<size_t>(Width) * Height * 4, '\0');
  for (const Place& place : Places) CopyWithBleed(place, Bleed, Width, pixels.data());
  return pixels;
}

}  // namespace Bake
