/*
 * Hands lines of analytics to the activity, one as bytes or several as a list.
 */
#include "game/platform/plugins/BigQueryPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {

void BigQueryPlugin::AddEvent(std::string_view data) {
  AndroidPluginManager::Instance().ActivityCall("addBqEvent", Native::Bytes{std::string(data)});
}

void BigQueryPlugin::AddEvents(const List<std::string>& data) {
  List<Text> lines;
  // Order is kept, and an empty list still leads to a call.
  for (const std::string& line : data) lines.Add(line);
  AndroidPluginManager::Instance().ActivityCall("addBqEvents", lines);
}

}  // namespace Corvane::Enterprise
