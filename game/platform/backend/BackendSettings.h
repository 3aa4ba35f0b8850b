#pragma once

#include <filesystem>
#include <string>

namespace Corvane::Enterprise {

/// The constants that all clients of the backend share.
struct BackendSettings {
  static constexpr const char* DefaultCouponRestPath = "/rest/coupons/v2/users/";

  /// Goes into the digests that sign requests. A secret: it is never logged, shown or sent as it is.
  std::string AppSignatureMagic;
  std::string AppRestPath;
  std::string CouponRestPath = DefaultCouponRestPath;
  /// A sample of the remote configuration, for tools.
  std::filesystem::path EngineEditorTestJsonPath;

  /// With the signature constant from the file of `--signature`; without that option it is empty.
  static BackendSettings OfThisStart();
};

}  // namespace Corvane::Enterprise
