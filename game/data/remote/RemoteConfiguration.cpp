#include "game/data/remote/RemoteConfiguration.h"

namespace Corvane::World {

Text LocalizedStringConfiguration::GetStringForLocale(const Text& locale) const {
  // The keys of the JSON form are the locale codes.
  struct Search {
    std::string_view Locale;
    Text Found;

    Search& operator()(std::string_view code, const Text& text) {
      if (code == Locale) Found = text;
      return *this;
    }
  };

  Search search{locale.OrEmpty(), EnString};
  LocalizedStringConfiguration(*this).Members(search);
  return search.Found;
}

}  // namespace Corvane::World
