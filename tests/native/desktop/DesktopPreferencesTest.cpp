/*
 * Checks how preferences reach toys.json and its neighbour toys.json.copy, and how they come back.
 * Values go in through Preferences, steps, a pause or the end of a run write them, and the tests
 * then read, damage or block the files directly. RestartOnDesktop both writes out what still waits
 * and starts a run that reads the same folder again, so tests that damage a saved file restart
 * first.
 */
#include "engine/core/Background.h"
#include "engine/device/Files.h"
#include "engine/json/Json.h"
#include "game/platform/preferences/Preferences.h"
#include "tests/native/desktop/DesktopStage.h"

namespace Native {

using namespace Testing;
using Corvane::Enterprise::Preferences;

namespace {

std::filesystem::path ToysFile(const char* ending = "") {
  // The ending is joined to the name itself, so ".copy" gives toys.json.copy and not a path below
  // toys.json.
  return (DesktopPhone::GetFolder() / "preferences/toys.json") += ending;
}

/// What the file holds beside its digest.
std::string ReadTexts(const char* ending = "") {
  const auto texts = FromJson<OrderedMap<std::string, std::string>>(ReadFile(ToysFile(ending)));
  // Removing the digest also checks that there was one, so a file without it fails here.
  CHECK(texts.Remove("#digest"));
  return ToJson(texts);
}

/// What lies beside the file and its copy.
std::vector<std::string> ReadFilesKeptAside() {
  std::vector<std::string> contents;
  for (const auto& entry : std::filesystem::directory_iterator(ToysFile().parent_path())) {
    if (entry.path() != ToysFile() && entry.path() != ToysFile(".copy")) contents.push_back(ReadFile(entry.path()));
  }
  return contents;
}

}  // namespace

TEST("Preferences set in one run are there in the next") {
  // The length is given because the text holds a zero byte, at which a plain literal would end.
  // The lone FF byte is not valid UTF-8.
  const std::string awkward("\"quoted\"\n\\ \xC3\xA4 \xFF \0 end", 21);
  RestartOnDesktop();
  Preferences toys("toys");
  toys.Set("name", awkward);
  toys.Set("gone", 1);
  Step();
  toys.Remove("gone");
  // No step follows, so only the end of the run in RestartOnDesktop can write this one.
  toys.Set("last moment", true);

  RestartOnDesktop();
  Preferences next("toys");
  CHECK(next.GetString("name", nullptr) == awkward);
  CHECK(next.GetBool("last moment", false));
  CHECK_FALSE(next.HasKey("gone"));
  CHECK_THROWS_AS(Preferences("../toys"), NativeError);
}

TEST("The changes of a frame reach the disk together after it, and a pause or the end waits for them") {
  RestartOnDesktop();
  Preferences toys("toys");
  toys.Set("world", "new");
  toys.Set("version", 2);
  CHECK_FALSE(std::filesystem::exists(ToysFile()));
  Step(2);
  CHECK(ReadTexts() == R"({"version":"2","world":"new"})");

  // Version 3 gets a step, but the newer world gets none, so the pause or the end must have both
  // on the disk when the call returns.
  toys.Set("version", 3);
  Step();
  toys.Set("world", "newer");
  SUBCASE("pause") { Application::NotifySuspending(); }
  SUBCASE("end") { Application::NotifyQuitting(); }
  CHECK(ReadTexts() == R"({"version":"3","world":"newer"})");
}

TEST("A file of preferences that was cut in half is kept aside") {
  RestartOnDesktop();
  Preferences("toys").Set("world", "a whole world");
  RestartOnDesktop();
  const std::string half = ReadFile(ToysFile()).substr(0, 12);
  WriteFile(ToysFile(), half);

  SUBCASE("and its copy takes its place") {
    CHECK(Preferences("toys").GetString("world", nullptr) == "a whole world");
    Step(2);
    CHECK(ReadFile(ToysFile()) == ReadFile(ToysFile(".copy")));
  }
  SUBCASE("and without a copy the loss is reported") {
    std::filesystem::remove(ToysFile(".copy"));
    Preferences toys("toys");
    ExpectError("toys.json is damaged and has no good copy");
    Step(2);
    CHECK_FALSE(std::filesystem::exists(ToysFile()));
    toys.Set("world", "a new one");
    Step(2);
  }
  CHECK(ReadFilesKeptAside() == std::vector{half});
}

TEST("A kill leaves nothing half written, nor a copy that brings back what is long over") {
  RestartOnDesktop();
  Preferences("toys").Set("order", "delete the world");
  RestartOnDesktop();
  const std::string older = ReadFile(ToysFile(".copy"));
  Preferences("toys").Remove("order");
  Preferences("toys").Set("world", "a whole world");

  // The file itself is good in both rounds, while the copy is once out of date and once cut off.
  // Either copy must be written anew from the file, and the pending leftover must go.
  for (const std::string& left : {older, std::string("{")}) {
    RestartOnDesktop();
    WriteFile(ToysFile(".pending-a1b2c3"), "{");
    WriteFile(ToysFile(".copy"), left);

    RestartOnDesktop();
    Preferences toys("toys");
    Step(2);
    CHECK(ReadTexts(".copy") == R"({"world":"a whole world"})");
    CHECK(ReadFilesKeptAside().empty());
  }
}

TEST("Only texts that were read and are wrong are given up, not those that the disk refuses to read") {
  const std::string whole = R"({"world":"whole"})", damaged = "{", refused = "a folder can't be read as a file";
  const struct {
    std::string File, Copy;
    Text Found;
  } cases[] = {
      {refused, refused, nullptr}, {refused, damaged, nullptr}, {damaged, refused, nullptr}, {refused, whole, "whole"}};
  for (const auto& each : cases) {
    CAPTURE(each.File + each.Copy);
    std::filesystem::remove_all(ToysFile().parent_path());
    for (const auto& [ending, text] : {std::pair("", each.File), std::pair(".copy", each.Copy)}) {
      if (text != refused)
        WriteFile(ToysFile(ending), text);
      else
        std::filesystem::create_directories(ToysFile(ending));
    }
    if (each.Found) {
      CHECK(PreferenceFile(ToysFile()).Get("world") == each.Found);
    } else {
      CHECK_THROWS_AS(PreferenceFile{ToysFile()}, FileError);
      // What can't be read now may still be whole, so nothing is moved or removed. CHECK can't
      // take an && apart, hence the inner parentheses.
      CHECK((std::filesystem::exists(ToysFile()) && std::filesystem::exists(ToysFile(".copy"))));
    }
  }
}

TEST("The copy keeps its own texts until they are set anew, for one can be damaged inside") {
  RestartOnDesktop();
  Preferences first("toys");
  first.Set("world", "whole");
  first.Set("count", 1);
  RestartOnDesktop();
  // Without a digest the changed letter can't be noticed, so the file is taken as it is and the
  // copy merely differs in one text.
  WriteFile(ToysFile(), R"({"count":"1","world":"who|e"})");

  RestartOnDesktop();
  Preferences toys("toys");
  CHECK(toys.GetString("world", nullptr) == "who|e");
  CHECK(toys.GetStringFromCopy("world") == "whole");
  CHECK(!toys.GetStringFromCopy("count"));
  toys.Set("count", 2);
  Step(2);
  CHECK(ReadTexts() == R"({"count":"2","world":"who|e"})");
  // Read raw, because the copy carries no digest while it differs from the file.
  CHECK(ReadFile(ToysFile(".copy")) == R"({"count":"2","world":"whole"})");

  SUBCASE("to another") { toys.Set("world", "new"); }
  SUBCASE("to the damaged one") { toys.Set("world", "who|e"); }
  SUBCASE("to none") { toys.Remove("world"); }
  // The copy's text is dropped before anything is written, even when the value set is the one
  // already there.
  CHECK(!toys.GetStringFromCopy("world"));
  Step(2);
  CHECK(ReadFile(ToysFile()) == ReadFile(ToysFile(".copy")));
}

TEST("One changed letter on the disk costs nothing while the file or its copy is as it was written") {
  // An altered text no longer fits its digest. With only the file altered, the copy gives "a farm"
  // and the file is kept aside; with both altered, no good one is left, and the file's "a firm" is
  // used rather than nothing.
  const struct {
    std::vector<const char*> Altered;
    const char* Found;
    size_t KeptAside;
  } cases[] = {{{""}, "a farm", 1}, {{".copy"}, "a farm", 0}, {{"", ".copy"}, "a firm", 0}};
  for (const auto& each : cases) {
    RestartOnDesktop();
    Preferences("toys").Set("place", "a farm");
    RestartOnDesktop();
    for (const char* ending : each.Altered) {
      std::string json = ReadFile(ToysFile(ending));
      WriteFile(ToysFile(ending), json.replace(json.find("farm"), 4, "firm"));
    }

    RestartOnDesktop();
    CHECK(Preferences("toys").GetString("place", nullptr) == each.Found);
    Step(2);
    CHECK(ReadTexts() == R"({"place":")" + std::string(each.Found) + "\"}");
    CHECK(ReadFile(ToysFile()) == ReadFile(ToysFile(".copy")));
    CHECK(ReadFilesKeptAside().size() == each.KeptAside);
    // Else the file that the first row keeps aside would be counted in the second, which expects
    // 0.
    std::filesystem::remove_all(ToysFile().parent_path());
  }
}

TEST("The phone's own memory reaches the disk only after what the game saved in that frame") {
  const std::filesystem::path memory = DesktopPhone::GetFolder() / "memory.json";
  DesktopPhone& phone = RestartOnDesktop();
  Preferences("toys").Set("farm", true);
  phone.Memory.Set("farm", "confirmed");
  Step();
  Background::DeliverFinished();
  CHECK(std::filesystem::exists(ToysFile()));
  // A kill between the two writes may leave a saved farm unconfirmed, but not a confirmed farm
  // that was never saved.
  CHECK_FALSE(std::filesystem::exists(memory));
  Step(2);
  CHECK(std::filesystem::exists(memory));
}

TEST("A write that fails is reported once, and made up for at the next pause") {
  RestartOnDesktop();
  Preferences toys("toys");
  WriteFile(ToysFile().parent_path(), "a file where the folder belongs");
  for (int count = 1; count <= 3; ++count) {
    toys.Set("count", count);
    Step(2);
  }
  ExpectError("Preferences were not saved");

  std::filesystem::remove(ToysFile().parent_path());
  // No value is set again, so the failed write must still be remembered, with the last count.
  Application::NotifySuspending();
  CHECK(ReadTexts() == R"({"count":"3"})");
}

}  // namespace Native
