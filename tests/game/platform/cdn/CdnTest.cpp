/*
 * Checks the downloading of files and of configuration items against a local server, with real
 * files in a cache folder and entries in the preferences. CdnConfigurationManager stores listed
 * items and hands them to listeners, or gives them a default; DownloadManager fetches single files
 * and serves them from disk afterwards. A restart is played by building a new manager over the
 * same folder and preferences.
 */
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "engine/device/Paths.h"
#include "game/platform/cdn/CdnConfigurationManager.h"
#include "game/platform/cdn/DownloadManager.h"
#include "game/platform/preferences/Preferences.h"
#include "game/platform/util/CryptoUtils.h"
#include "tests/game/platform/assets/AssetStage.h"
#include "tests/support/FullDisk.h"
#include "tests/support/LocalServer.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Templates.h"

namespace Corvane::Enterprise::CdnTest {

using namespace Testing;

ENUM(Item, Prices, Quests);

struct Number {
  int Value = 0;

  template <class Json>
  void Members(Json& json) {
    json("n", Value);
  }
};

template <class T>
T Await(const Task<T>& task) {
  // The limit keeps a task that never ends from hanging the run. GetResult also throws the error
  // of a failed task, which the tests below rely on.
  for (int frames = 0; !task.IsDone() && frames < 1000; ++frames) Step();
  return task.GetResult();
}

TEST("A listed item is kept under its type's name and reaches its listeners; for a bad one they get the default") {
  LocalServer server;
  const std::filesystem::path folder = Paths::GetPersistent() / "cdn";
  const auto preferences = MakeShared<Preferences>("game");
  const auto manager = MakeShared<CDN::CdnConfigurationManager<Item>>(
      MakeShared<CDN::ConfigurationCache>(folder, preferences, TimeSpan::FromSeconds(30)),
      ReadAsset<CDN::CdnConfigurations>(R"({"is": "CdnConfigurations", "configurations": [
        {"name": "Prices", "configurationJson": "{\"n\":9}"}, {"name": "Quests", "configurationJson": "{}"}]})"));

  std::string heard;
  manager->RegisterType<Number>(Item::Quests);
  // The first handler returns whether it accepts the item. It refuses 3, and the second handler is
  // then given the default, 9.
  manager->Register<Number>(
      Item::Prices, [&](Shared<Number> item) { return heard += Format(" {0}", item->Value), item->Value != 3; },
      [&](Shared<Number> item) { heard += Format(" default {0}", item->Value); });

  List<Shared<CdnItemConfiguration>> items;
  const auto list = [&](const Text& type, const std::string& body, const Text& sha = "") {
    // The number of items so far makes a new path for each, so the server can answer them
    // differently.
    const std::string path = Format("/{0}", items.Count());
    server.Serve(path, {body});
    items.Add(MakeShared<CdnItemConfiguration>(CdnItemConfiguration{type, server.GetUrl(path), sha}));
  };
  std::string upperCase = CryptoUtils::ComputeSha256(R"({"n":1})");
  for (char& letter : upperCase) letter = static_cast<char>(std::toupper(letter));
  // The hash is in capitals and must still match, so letter case doesn't count.
  list("Prices", R"({"n":1})", upperCase);
  list("Prices", "<html>");
  list("Prices", R"({"n":3})");
  // Carries the hash of another body, so it is turned down before the listener sees a 4.
  list("Prices", R"({"n":4})", upperCase);
  list("Quests", R"({"n":5})");
  list("../Escape", R"({"n":6})");
  BigQueryEventBuilder::SetActiveGroupIds({"cdn-config"});
  PostedEvents posted;
  Await(manager->ProcessDownloads(items));

  // In order: 1 is accepted, the page that isn't JSON gives the default, 3 is heard and refused,
  // and the wrong hash gives the default again.
  CHECK(heard == " 1 default 9 3 default 9 default 9");
  const std::string file = ReadFile(folder / "Prices.json");
  // An item is stored even if its listener refuses it, while the one with the wrong hash leaves
  // the file as it was.
  CHECK(FromJson<CdnConfigurationSaveObject>(file).Data == R"({"n":3})");
  CHECK(preferences->GetString((folder / "Prices.json").string(), nullptr) == CryptoUtils::ComputeSha256(file));
  CHECK(std::filesystem::exists(folder / "Quests.json"));
  // Six items but five requests: the name with the path in it belongs to no type and is dropped
  // before any download.
  CHECK(server.GetRequests().size() == 5);

  const std::string events = posted.Take();
  size_t place = 0;
  for (const std::string told : {"success", "JSON Parse failed!", "Failed downloading (", "Failed updating item config",
                                 "Sha mismatch computed_sha256 ", "Failed downloading (Invalid hash)"}) {
    // Each search starts at the previous hit, so the events must also come in this order.
    place = events.find(told, place);
    REQUIRE_MESSAGE(place != std::string::npos, told);
  }
}

Shared<DownloadManager> StartDownloads(Ref<DownloadManagerConfiguration> shipped = nullptr) {
  return MakeShared<DownloadManager>(Paths::GetPersistent() / "cache", MakeShared<Preferences>("game"), shipped);
}

TEST("A file is downloaded once, also when many ask at a time, and then served from the cache") {
  LocalServer server;
  server.Serve("/icon", {"picture"});
  const std::string url = server.GetUrl("/icon");

  const auto first = StartDownloads();
  List<Task<Text>> requests;
  // All five are queued before a frame passes, so they overlap and have to share one download.
  for (int i = 0; i < 5; ++i) requests.Add(first->Enqueue({url}));
  for (const Task<Text>& request : requests) CHECK(Await(request) == "picture");

  Clock::Sleep(3600);
  const auto second = StartDownloads();
  // Counted from now, after the sleep, so the check below shows that a use from the cache renews
  // the expiry.
  const int64_t expiry = Clock::GetUtcNow().AddDays(7).GetTicks();
  CHECK(!Await(second->Enqueue({.Url = url, .ReturnData = false})));
  CHECK(server.GetRequests().size() == 1);
  CHECK(Preferences("game").GetString(DownloadManager::StoredDownloadsKey, nullptr) ==
        Format(R"({{"{0}":{1}}})", second->GetFilePath(url), expiry));

  // An empty file doesn't count as cached, so it is fetched again.
  WriteFile(second->GetFilePath(url), "");
  CHECK(Await(second->Enqueue({url})) == "picture");
  server.Serve("/icon", {"newer"});
  CHECK(Await(second->Enqueue({.Url = url, .ForceDownload = true})) == "newer");
}

TEST("A shipped file needs no download") {
  AssetStage stage({{"w/text/import.json", R"({"*.json": {"is": "TextAsset"}})"},
                    {"w/text/icon.json", "[1]"},
                    {"w/shipped.json", R"({"is": "DownloadManagerConfiguration",
                                           "configuredAssets": [{"cdnUrl": "http://far/icon", "asset": "w/text/icon"}]})"}});
  const auto shipped = stage.NewLoader()->Load<DownloadManagerConfiguration>(AssetReference::To("w/shipped"));
  CHECK(Await(StartDownloads(shipped)->Enqueue({"http://far/icon"})) == "[1]");
}

TEST("A download that fails or is cancelled leaves no file, and doesn't hold up the next") {
  LocalServer server;
  const auto downloads = StartDownloads();
  const std::string url = server.GetUrl("/icon");
  // An error status, an empty body and a connection cut short must all count as failures.
  for (const LocalServer::Answer& answer : std::vector<LocalServer::Answer>{
           {"gone", 404}, {""}, {.Body = "picture", .Flaw = LocalServer::Fault::HangsUp}}) {
    server.Serve("/icon", answer);
    CHECK_THROWS(Await(downloads->Enqueue({url})));
  }

  server.Serve("/icon", {"picture"});
  std::stop_source stop;
  const Task<> cancelled = downloads->DownloadFileWithoutRead(url, false, stop.get_token());
  // Requested before any frame is stepped, so the download can't have been finished by one.
  stop.request_stop();
  CHECK_THROWS_AS(Await(cancelled), OperationCancelled);
  CHECK(!std::filesystem::exists(downloads->GetFilePath(url)));

  Await(downloads->DownloadFileWithoutRead(url, false, {}));
  CHECK(downloads->IsFileCachedOnDisk(url));
}

TEST("Half a download never stands under the file's name, and the next start clears it away") {
  LocalServer server;
  server.Serve("/icon", {"picture"});
  const std::string url = server.GetUrl("/icon");
  const auto first = StartDownloads();
  const std::filesystem::path path = first->GetFilePath(url);
  Await(first->Enqueue({url}));

  server.Serve("/icon", {"a newer picture"});
  {
    // Lives only within this block, so the disk has room again for what follows.
    const FullDisk full(4);
    CHECK_THROWS(Await(first->Enqueue({.Url = url, .ForceDownload = true})));
  }
  // Leaves a partly written file beside the real one, as a process killed in the middle would.
  PendingFile ofKilledProcess(path);
  ofKilledProcess.Append("a new");

  // The server offers newer content by now, so the old text proves that the file on disk was
  // neither replaced nor lost.
  CHECK(Await(StartDownloads()->Enqueue({url})) == "picture");
  CHECK(std::distance(std::filesystem::directory_iterator(path.parent_path()), {}) == 1);
}

}  // namespace Corvane::Enterprise::CdnTest
