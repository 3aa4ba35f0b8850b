#pragma once

#include <cstdint>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

/// A bundle's file, or a part of it, is not as it was written.
class DamagedBundleError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

/// What a bundle's head tells of an asset.
struct AssetHead {
  std::string Guid;
  std::string Path;
  std::string Fields;              // a JSON object; "is" names the class
  std::vector<std::string> Needs;  // the paths of the assets that its fields refer to
  bool HasBytes = false;
};

/// An asset as the bake hands it over to be stored.
struct StoredAsset : AssetHead {
  std::string Bytes;
};

/// The container of a bundle: a head with the fields of all assets, then the bytes of each. The head and each
/// asset's bytes have a checksum of their own, so that opening reads the head alone and one bad picture spoils no
/// other. Any thread may use it.
class BundleFile {
 public:
  struct Entry : AssetHead {
    uint64_t BytesOffset = 0;
    uint32_t BytesSize = 0;
    uint32_t BytesChecksum = 0;
  };

  /// The whole file for these assets.
  static std::string Compose(std::string_view name, const std::vector<StoredAsset>& assets);

  /// Throws FileError when the file can't be opened, DamagedBundleError when its head is bad.
  explicit BundleFile(const std::filesystem::path& path);
  BundleFile(const BundleFile&) = delete;
  BundleFile& operator=(const BundleFile&) = delete;
  ~BundleFile();

  const std::string& GetName() const { return _name; }
  const std::vector<Entry>& GetEntries() const { return _entries; }

  /// Checked. Throws DamagedBundleError.
  std::string ReadBytes(const Entry& entry) const;

 private:
  void ReadHead();
  std::string ReadChecked(uint64_t offset, uint32_t size, uint32_t checksum) const;
  std::string ReadRange(uint64_t offset, uint32_t size) const;
  [[noreturn]] void ThrowDamaged(std::string_view reason) const;

  std::filesystem::path _path;
  int _descriptor = -1;  // kept, so that the bytes stay readable when the file is replaced
  uint64_t _size = 0;
  std::string _name;
  std::vector<Entry> _entries;
};

/// The CRC-32 that bundles and the catalog use.
uint32_t BundleChecksum(std::string_view bytes);

/// The 32 hexadecimal digits by which the catalog knows a file's content.
std::string BundleHash(std::string_view bytes);

/// False too for a file that can't be read.
bool HasHash(const std::filesystem::path& file, std::string_view hash);

}  // namespace Engine
