/*
 * Answers the questions for a directory with one given folder and leaves the idents and the
 * version empty.
 */
#pragma once
#include "platform/appfw/YSettings.h"

// System settings whose protocols go into "log/" below a folder.
struct LogSettings : ISystemSettings {
  explicit LogSettings(const Y_LStringW& folder) : m_folder(folder) {}
  Y_LStringW GetSystemDir() const override { return m_folder; }
  Y_LStringW GetBaseDir() const override { return m_folder; }
  Y_LStringW GetExportDir() const override { return m_folder; }
  // No separator is put in between, so the folder has to end with one: "/tmp/x/" gives
  // "/tmp/x/log/".
  Y_LStringW GetProtokollDir() const override { return m_folder + L"log/"; }
  Y_LStringW GetVersionIdent() const override { return {}; }
  Y_LStringW GetMandatorIdent() const override { return {}; }
  Y_LStringW GetProduktVersion() const override { return {}; }
  Y_LStringW GetIpcIdent() const override { return {}; }
  // Every other log key counts as switched off.
  bool IsLogActive(const Y_LStringW& logKey) const override { return logKey == L"LOG_AUSWERTUNGSDATA"; }
  Y_LStringW m_folder;
};
