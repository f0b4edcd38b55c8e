#include "platform/calc/YTransferBelegHeader.h"

#include "platform/appfw/YYappfwModulHelper.h"

namespace {
constexpr int s_version = 4;
}

void Y_TransferBelegHeader::Fields(Y_Fields& f) {
  X_Bool pruefen = PartnerPruefen;
  f(L"vorgang_uuid", m_UUIdVorgang);
  f(L"check_gp_nr", pruefen);
  f(L"gp_nr", m_GpNummer);
  f(L"bezeichnung", m_Bezeichnung);
  f(L"transferoptions", m_Optionen);
  PartnerPruefen = pruefen.IsNull() || pruefen.GetValue();  // no file switches the check off by leaving it out
}

bool Y_BelegTransferHelper::WriteTransferBelegDataFileHeader(Y_ExchangeItemClass* root,
                                                             const Y_TransferBelegHeader& header) {
  if (!root) return false;
  auto& ziel = root->AddNew<Y_ExchangeItemClass>(L"header");
  ziel.AddVersionEntry(s_version);
  ziel.AddItem(L"source", header.GetQuelle().Get());
  Y_Fields felder = Y_Fields::ToItem(&ziel);
  Y_TransferBelegHeader(header).Fields(felder);
  return !felder.HasFailed();
}

bool Y_BelegTransferHelper::ReadTransferBelegDataShortFileHeader(const Y_ExchangeItemClass* root,
                                                                 Y_TransferBelegHeader& header, Y_Error& error) {
  if (!Y_YappfwModulHelper::CheckXKeyPresence({L"header"}, root, error)) return false;
  const Y_ExchangeItemClass* const quelle = root->GetItemClass(L"header");
  if (!Y_YappfwModulHelper::CheckXKeyPresence({L"source"}, quelle, error)) return false;
  Y_AtTransferBelegSrc source;
  const Y_ExchangeValue* const wert = quelle->GetItemValue(L"source");
  if (!source.Set(wert ? wert->GetStringValue().ToUpper() : Y_LStringW(), &error)) return false;
  if (source.IsEmpty()) {
    error.AddTailErrKey(L"YAPPFW_ERR_MISSING_XVALUE", {L"source"});
    return false;
  }
  header.SetQuelle(source);
  return true;
}

bool Y_BelegTransferHelper::ReadTransferBelegDataFileHeader(const Y_ExchangeItemClass* root,
                                                            Y_TransferBelegHeader& header, Y_Error& error) {
  Y_TransferBelegHeader gelesen;
  if (!ReadTransferBelegDataShortFileHeader(root, gelesen, error)) return false;
  const Y_ExchangeItemClass* const quelle = root->GetItemClass(L"header");
  if (quelle->GetItem(L"version") && quelle->CheckVersionRange(1, s_version) < 0) return false;  // reported
  Y_Fields felder = Y_Fields::FromItem(quelle);
  gelesen.Fields(felder);
  if (felder.HasFailed()) {
    error.AddTailErrKey(L"YCALC_ERR_HEADER");
    return false;
  }
  header = gelesen;
  return true;
}
