#pragma once

#include "engine/core/List.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Hands lines of analytics to the phone, which uploads them.
class IBigQueryPlugin {
 public:
  virtual ~IBigQueryPlugin() = default;

  virtual void AddEvent(std::string_view data) = 0;
  virtual void AddEvents(const List<std::string>& data) = 0;
};

/// IBigQueryPlugin on the phone.
class BigQueryPlugin : public IBigQueryPlugin {
 public:
  void AddEvent(std::string_view data) override;
  void AddEvents(const List<std::string>& data) override;
};

}  // namespace Corvane::Enterprise
