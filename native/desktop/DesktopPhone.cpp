/*
 * Sets up the desktop's phone, has its data written and lets scripts operate it. Start merges the
 * settings, ReadPatiently makes the phone and reads the stored preferences, and Install puts it in
 * place. From then on EndFrame begins writes bit by bit, while WriteNow writes at once on
 * suspending, quitting and destruction. Both keep one order: deliveries of the store are finished
 * only when the game's preferences are saved, and Memory comes after them.
 */
#include "native/desktop/DesktopPhone.h"

#include <chrono>
#include <thread>

#include "engine/assets/Assets.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"
#include "engine/device/Application.h"
#include "engine/device/Files.h"
#include "engine/device/Machine.h"
#include "engine/device/Paths.h"
#include "engine/device/Window.h"
#include "engine/json/JsonValue.h"
#include "engine/run/CommandLine.h"
#include "engine/run/RunOptions.h"
#include "engine/run/ScriptCommand.h"

namespace Native {
namespace {

constexpr const char* ShippedPhoneSettings = "phone/settings";
constexpr const char* ShippedPhoneWords = "phone/words";

// Filled while the command line is read and used by Start, which therefore must run later.
std::vector<std::filesystem::path> phoneSettingsFiles;

const CommandLineOption phoneOption("--phone", "FILE", "changes the phone's settings (native/README.md)",
                                    [](const std::string& file) {
                                      // A trial on settings that are thrown away. Start reads the
                                      // file again and applies it over the shipped ones.
                                      PhoneSettings().Change(ReadFile(file));  // a faulty file stops the start
                                      phoneSettingsFiles.push_back(file);
                                    });

// "send" works with whatever phone is installed, so it comes before the cast. The other words need
// the desktop's. A payload may be left out and is then empty.
void PlayPhoneCommand(ScriptWords& words) {
  if (words.TakeIf("send")) {
    const std::string receiver = words.Take("a receiver");
    return Phone::Get().Send(receiver, words.IsAtEnd() ? "" : words.Take("a payload"));
  }

  auto* phone = dynamic_cast<DesktopPhone*>(&Phone::Get());
  if (!phone) throw ScriptError("the desktop's phone is not installed");
  if (words.TakeIf("set")) return phone->Settings.Change(words.Take("settings as JSON"));
  if (words.TakeIf("download")) return phone->DownloadConfiguration();
  if (words.TakeIf("offline")) return Machine::PretendReachability(Reachability::None);
  if (words.TakeIf("online")) return Machine::PretendReachability(Reachability::LocalNetwork);
  // The last word is tested by exclusion: a new command must be handled above this line, or it
  // ends in the error.
  if (!words.TakeIf("refund")) throw ScriptError("wanted set, send, download, offline, online or refund");
  if (!phone->GetStore().Refund(words.Take("a pack's store id"))) throw ScriptError("that pack was never paid");
}

const ScriptCommand phoneCommand("phone", &PlayPhoneCommand);

// Where another phone is installed, the microphone counts as closed.
const ScriptCondition microphoneCondition("microphone", [](ScriptWords&) {
  const auto* phone = dynamic_cast<DesktopPhone*>(&Phone::Get());
  const bool isOpen = phone && phone->GetMicrophone().IsOpen();
  return ScriptFinding{isOpen, isOpen ? "it open" : "it closed"};
});

}  // namespace

// Settings and Memory are declared before the other members, so they are ready when those receive
// the half-built phone, and they are destroyed after them.
DesktopPhone::DesktopPhone(PhoneSettings settings)
    : Settings(std::move(settings)),
      Memory(GetFolder() / "memory.json"),
      _preferences(*this, GetFolder() / "preferences"),
      _reports(*this, GetFolder()),
      _opener(*this),
      _store(*this),
      _ads(*this, _store),
      _consents(*this) {
  PendingFile::RemoveLeftovers(GetFolder());
  DefineAppFacts();
  DefineDisplay();
  DefineRemoteConfiguration();
  DefineLoadingScreen();
  DefinePages();
  DefineAbsentServices();
  Barrier([this] { ClearUserDataIfAsked(); });  // the last run was killed first

  _suspending = Application::OnSuspending.Add(this, &DesktopPhone::WriteNow);
  _quitting = Application::OnQuitting.Add(this, &DesktopPhone::WriteNow);
}

DesktopPhone::~DesktopPhone() {
  WriteNow();
  // Comes after the last write, so that the game's closing save is deleted too.
  Barrier([this] { ClearUserDataIfAsked(); });
}

/// The first of the computer's that the game has texts in.
static std::optional<std::string> FindLanguage() {
  for (const std::string& language : Machine::GetLanguages()) {
    if (Assets::Has("texts/" + language + "/all")) return language;
  }
  return std::nullopt;
}

// Later layers win: the defaults, then the computer's language or the scripts' consent, then the
// shipped settings, then the files of "--phone" in their order. On a computer set to German, a
// file that asks for "fr" gives French. A fault in the shipped settings is only logged, but one in
// a given file leaves this method as an exception.
void DesktopPhone::Start(std::string appVersion) {
  PhoneSettings settings{.AppVersion = std::move(appVersion)};
  if (HasHands()) settings.Language = FindLanguage().value_or(settings.Language);
  if (!HasHands()) settings.Consent = Answer::Yes;  // scripts ask what was recorded
  try {
    if (Assets::Has(ShippedPhoneSettings)) settings.Change(Assets::Load<TextAsset>(ShippedPhoneSettings)->GetText());
  } catch (const Error& error) {
    // Without this phone the game would play on and save nothing.
    Log::Error(Format("content/{0}.json is left out: {1}", ShippedPhoneSettings, error.what()));
  }
  for (const std::filesystem::path& file : phoneSettingsFiles) settings.Change(ReadFile(file), file.parent_path());
  Install(ReadPatiently(settings));
}

/// The disk may just be waking.
Shared<DesktopPhone> DesktopPhone::ReadPatiently(const PhoneSettings& settings) {
  using namespace std::chrono;
  // With a pause of 50 milliseconds, two seconds allow about 40 tries. The time is checked only
  // after a failure, so there is at least one. Each try starts with a new phone, and the last
  // error is passed on.
  const auto end = steady_clock::now() + seconds(2);
  while (true) {
    try {
      const auto phone = MakeShared<DesktopPhone>(settings);
      // The constructor has by now carried out a clearing that a killed run left behind, so the
      // deleted preferences aren't read in again.
      phone->_preferences.Open();
      return phone;
    } catch (const std::runtime_error&) {
      if (steady_clock::now() >= end) throw;
    }
    std::this_thread::sleep_for(milliseconds(50));
  }
}

bool DesktopPhone::HasHands() { return !Window::IsHeadless() && RunOptions::Get().ScriptFile.empty(); }

std::filesystem::path DesktopPhone::GetFolder() { return Paths::GetPersistent() / "phone"; }

// The English sentence itself is the key, so rewording it in the code loses its translation until
// the words are changed too. Only two letters of the language count: "pt-BR" looks for "pt".
// Whatever is missing on the way, the English comes back.
std::string DesktopPhone::Translate(const std::string& english) const {
  if (!Assets::Has(ShippedPhoneWords)) return english;
  const JsonValue words = JsonValue::Parse(Assets::Load<TextAsset>(ShippedPhoneWords)->GetText());
  const JsonValue* languages = words.Find(english);
  const JsonValue* translation = languages ? languages->Find(Settings.Language.substr(0, 2)) : nullptr;
  return translation ? translation->AsString() : english;
}

void DesktopPhone::EndFrame() {
  // The game's own come first: a killed process must not leave a purchase confirmed that the game has not saved.
  if (_preferences.AreSaved()) _store.FinishDeliveries();
  // Asked before the preferences begin their next write below, so this judges them as the earlier
  // frames left them.
  if (_preferences.AreAtRest()) Memory.BeginWrite();
  _preferences.BeginWrite();
  _microphone.CloseIfIdle();
}

// If the preferences couldn't be saved, the deliveries stay unfinished, but Memory is written all
// the same.
void DesktopPhone::WriteNow() {
  _preferences.WriteNow();
  if (_preferences.AreSaved()) _store.FinishDeliveries();
  Memory.WriteNow();
}

}  // namespace Native
