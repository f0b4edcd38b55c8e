/*
 * Makes a folder under the system's temporary directory, hands out paths in it and writes or reads
 * whole files as bytes.
 */
#pragma once
#include <stdlib.h>

#include <filesystem>
#include <fstream>
#include <iterator>

#include "platform/core/YFileName.h"

// A new, empty folder, removed with all it holds at the end of the test.
class TempFolder {
 public:
  TempFolder() {
    std::string path = (std::filesystem::temp_directory_path() / "lumo-XXXXXX").string();
    // mkdtemp replaces the six X in path itself, hence the writable copy.
    if (!mkdtemp(path.data())) throw std::runtime_error("no folder " + path);
    m_path = path;
  }
  ~TempFolder() {
    // Taken so that a failed removal does not throw out of the destructor.
    std::error_code ignored;
    std::filesystem::remove_all(m_path, ignored);
  }
  // A copy would remove the folder while the other still uses it.
  TempFolder(const TempFolder&) = delete;

  const std::filesystem::path& Path() const { return m_path; }
  Y_FileName Directory() const { return Y_FileName(Y_LStringW::FromUtf8(m_path.string()), true); }
  Y_FileName File(const std::string& name) const {  // its name only
    return Y_FileName(Y_LStringW::FromUtf8((m_path / name).string()));
  }
  Y_FileName Write(const std::string& name, std::string_view bytes) const {  // with the folders in its name
    // ofstream creates no folders, so "a/b.txt" needs "a" first.
    std::filesystem::create_directories((m_path / name).parent_path());
    std::ofstream(m_path / name, std::ios::binary) << bytes;
    return File(name);
  }
  // A file that cannot be opened reads as empty text.
  std::string Read(const std::string& name) const {
    std::ifstream file(m_path / name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }

 private:
  std::filesystem::path m_path;
};
