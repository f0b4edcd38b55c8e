/*
 * Adds to a number check a set of permitted values that SetRasterMasse or LoadFromArchive fills
 * and Validate compares with; while it is empty, the number check alone decides.
 */
#pragma once
#include "platform/core/YObjArray.h"
#include "platform/core/YValidator.h"

// Takes numbers within its limits and, when it has raster values, only those.
class Y_RasterMassValidator : public Y_NumberValidator {
  Y_CLASS(Y_RasterMassValidator)
  Y_RasterMassValidator() : Y_NumberValidator(true) {}
  void SetRasterMasse(const Y_Real_Array<double>& raster) { m_raster = raster; }
  AT_State Validate(const Y_LStringW& text) override;
  // A new validator without raster values; CreateCopy takes them along.
  std::unique_ptr<Y_Validator> Clone() const override { return std::make_unique<Y_RasterMassValidator>(); }
  std::unique_ptr<Y_Validator> CreateCopy() const override { return std::make_unique<Y_RasterMassValidator>(*this); }
  void GetReport(Y_Report& report) const override;
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const override;
  void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) override;
  int ArchiveSize(Y_ArchiveInfo* info = nullptr) const override { return YArchiveSize(*this, info); }

 private:
  Y_Real_Array<double> m_raster;  // ascending
};
