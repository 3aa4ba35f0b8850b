#pragma once

#include <string>

#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/platform/plugins/Publishing.h"

namespace Corvane::Enterprise {

class BackendConfigurationManager;
struct CommonBackendConfiguration;

/// The addresses of the legal and support pages. They follow from publisher, store and language, and the remote
/// configuration may replace some. It must live as long as that delivers.
class UrlManager : public SharedObject {
 public:
  UrlManager(const Shared<BackendConfigurationManager>& backendConfigurationManager, const Text& systemLanguage,
             const Text& pathGameRewards);
  UrlManager(const UrlManager&) = delete;

  std::string GetEula() const { return _eula + GetQueryParams(); }
  std::string GetPrivacyPolicy() const { return _privacyPolicy + GetQueryParams(); }
  const std::string& GetInterestBasedAds() const { return _interestBasedAds; }
  const std::string& GetProbabilities() const { return _probabilities; }
  const std::string& GetGameSupport() const { return _gameSupport; }
  const std::string& GetCorvaneHomepage() const { return _corvaneHomepage; }

  // Absent unless the last remote configuration has them.
  const Text& GetPrivoCoppa() const { return _privoCoppa; }
  const Text& GetPrivoGdpr() const { return _privoGdpr; }
  const Text& GetFamilyGuide() const { return _familyGuide; }

  /// The phone's, as they are now, after a "?"; empty when it has none.
  static std::string GetQueryParams();
  static std::string ResolveCnLanguagePath(const std::string& language);

 private:
  void SetUrls();
  std::string MakeEula() const;
  std::string MakeEulaPath() const;
  std::string MakePrivacyPolicy() const;
  std::string MakeGameSupport() const;
  std::string MakeProbabilities() const;
  std::string GetEulaLanguagePath() const;

  void OnConfig(const CommonBackendConfiguration& configuration);

  std::string _gameId;
  std::string _language;
  Publisher _publisher;
  Text _pathGameRewards;

  std::string _eula;
  std::string _privacyPolicy;
  std::string _interestBasedAds;
  std::string _probabilities;
  std::string _gameSupport;
  std::string _corvaneHomepage;
  Text _privoCoppa;
  Text _privoGdpr;
  Text _familyGuide;
};

}  // namespace Corvane::Enterprise
