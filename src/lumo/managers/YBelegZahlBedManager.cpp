#include "lumo/managers/YBelegZahlBedManager.h"

#include "lumo/status/YZahlungsReferenzErmittler.h"
#include "lumo/totalstable/YZahlung.h"

namespace {
std::unique_ptr<IZahlungsReferenzErmittler> CreateErmittler(const Y_AtZahlungsReferenzErmittlung& art) {
  if (art.IsEingabe() || art.IsEmpty()) return std::make_unique<Y_HandeingabeZahlungsReferenzErmittler>();
  if (art.IsEdiGarrow()) return std::make_unique<Y_EdiGarrowZahlungsReferenzErmittler>();
  if (art.IsBelvo()) return std::make_unique<Y_BelvoZahlungsReferenzErmittler>();
  if (art.IsSarvo()) return std::make_unique<Y_SarvoZahlungsReferenzErmittler>();
  return nullptr;
}
}  // namespace

bool Y_BelegZahlBedManager::ErmittleZahlungsReferenz(const Y_Zahlung* zahlung, Y_LStringW& referenz,
                                                     const Y_FormatContext& context) {
  if (!zahlung) return false;
  const auto ermittler = CreateErmittler(zahlung->GetZahlungsReferenzErmittlungsArt());
  if (!ermittler)
    m_error.AddTailErrKey(L"STD_ERROR", {L"Y_BelegZahlBedManager::CreateZahlungsReferenzErmittler failed"});
  else if (!ermittler->ErmittleZahlungsReferenz(zahlung, referenz, context))
    m_error.AddTailError(ermittler->GetError());
  return m_error.IsEmpty();
}
