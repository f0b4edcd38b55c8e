/*
 * Finds units, stores them in records and converts numbers between them. A unit's size is a
 * fraction, numerator over denominator, relative to a base that compatible units share.
 * ConvertDoubleValue therefore checks compatibility first, which also rules out null units before
 * they are used.
 */
#include "platform/trade/YEinheitenUmrechner.h"

#include "platform/core/YCurrency.h"
#include "platform/core/YException.h"
#include "platform/core/YRecord.h"
#include "platform/screen/YPicture.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YGeldServer.h"

const IEinheit* YFindeEinheit(const Y_ID& kid, const Y_LStringW& kurzBez) {
  const IEinheit* const einheit = YGetEinheitenServer().GetEntry(kid);
  return einheit ? einheit : YGetEinheitenServer().GetEntryByKurzBez(kurzBez);
}

const IEinheit* YRequireEinheit(const Y_ID& kid, const Y_LStringW& kurzBez) {
  if (const IEinheit* const einheit = YFindeEinheit(kid, kurzBez)) return einheit;
  Y_Error error;
  YFail(error, L"ERF_ERR_EINHEIT_NOT_FOUND_KEY", {kurzBez});
  throw Y_InfoException(std::move(error));
}

void YEinheitFields(Y_Fields& f, const IEinheit*& einheit, const Y_ID& keine) {
  // Both values are set before the fields run, so the same lines serve for saving and loading.
  Y_ID kid = einheit ? einheit->GetKid() : keine;
  Y_LStringW kurzBez = einheit ? einheit->GetKurzBez() : Y_LStringW();
  f({}, kid);
  f({}, kurzBez);
  // After a failed read the unit stays as it was. An id or short name that matches no unit throws
  // here.
  if (f.IsLoading() && !f.HasFailed())
    einheit = kid == keine && kurzBez.IsEmpty() ? nullptr : YRequireEinheit(kid, kurzBez);
}

bool Y_EinheitenUmrechner::AreEinheitenCompatible(const IEinheit* a, const IEinheit* b, Y_Error& error) {
  // Two empty base keys are equal but say nothing, so they do not count as a match.
  const bool gleicheBasis =
      a && b && !a->GetBasisEinheitKey().IsEmpty() && a->GetBasisEinheitKey() == b->GetBasisEinheitKey();
  if (gleicheBasis || (a && a == b)) return true;
  const auto name = [](const IEinheit* einheit) { return einheit ? einheit->GetKurzBez() : Y_LStringW(L"-"); };
  return YFail(error, L"ERR_EINHEITEN_NICHT_KOMPATIBEL", {name(a), name(b)});
}

bool Y_EinheitenUmrechner::ConvertDoubleValue(double& wert, const IEinheit* von, const IEinheit* nach, Y_Error& error) {
  if (!AreEinheitenCompatible(von, nach, error)) return false;
  // From 1/1000 to 1/1 this gives 1 over 1000, so 1200 becomes 1200 · 1 / 1000 = 1.2.
  const double zaehler = von->GetZaehler() * nach->GetNenner();
  const double nenner = von->GetNenner() * nach->GetZaehler();
  const bool brauchbar = zaehler > 0 && nenner > 0 && std::isfinite(zaehler) && std::isfinite(nenner);
  if (von != nach && !brauchbar) {  // a unit whose record was never filled in
    return YFail(error, L"ERR_EINHEITEN_NICHT_KOMPATIBEL", {von->GetKurzBez(), nach->GetKurzBez()});
  }
  // Equal factors leave the number untouched, which also avoids 0/0 for a unit converted into
  // itself.
  if (zaehler != nenner) wert = wert * zaehler / nenner;
  return true;
}

int Y_GUIUnitConverter::MMToTwips(double mm) { return int(RoundToWhole(mm * 1440 / 25.4)); }
Y_Size Y_GUIUnitConverter::GetSquare(double mm) { return {MMToTwips(mm), MMToTwips(mm)}; }
