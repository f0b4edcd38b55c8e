#pragma once
#include <cstdlib>
#include <filesystem>

// Tests with other people's files. tools/check-standards names those, and validates what the tests have written.
class Standards : public testing::Test {
 protected:
  void SetUp() override {
    if (!std::getenv("LUMO_STANDARDS") || !std::getenv("LUMO_STANDARDS_OUTPUT"))
      GTEST_SKIP() << "tools/check-standards runs this";
  }
  static std::filesystem::path GetFolder() { return std::getenv("LUMO_STANDARDS"); }
  static std::filesystem::path GetOutput(const std::string& name) {
    const auto folder = std::filesystem::path(std::getenv("LUMO_STANDARDS_OUTPUT")) / name;
    std::filesystem::create_directories(folder);
    return folder;
  }
};
