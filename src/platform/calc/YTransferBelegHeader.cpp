/*
 * Writes and reads the item "header" of a transfer file. The source is handled apart from the
 * other values, which go through Fields in both directions. The full read starts with the short
 * one, so a header without a usable source fails in both. Either read changes the caller's header
 * only when it succeeds.
 */
#include "platform/calc/YTransferBelegHeader.h"

#include "platform/appfw/YRequired.h"
#include "platform/core/YError.h"

void Y_TransferBelegHeader::Fields(Y_Fields& f) {
  f(L"vorgang_uuid", m_UUIdVorgang);
  f(L"check_gp_nr", PartnerPruefen);  // stays on in a file that leaves it out
  f(L"gp_nr", m_GpNummer);
  f(L"bezeichnung", m_Bezeichnung);
  f(L"transferoptions", m_Optionen);
}

bool Y_BelegTransferHelper::WriteTransferBelegDataFileHeader(Y_ExchangeItemClass* root,
                                                             const Y_TransferBelegHeader& header) {
  if (!root) return false;
  auto& ziel = root->AddNew<Y_ExchangeItemClass>(L"header");
  ziel.AddVersionEntry(Version);
  ziel.AddItem(L"source", header.GetQuelle().Get());
  Y_Fields felder = Y_Fields::ToItem(&ziel);
  // Fields also serves reading and so is not const; the copy lets a const header be written with
  // it.
  Y_TransferBelegHeader(header).Fields(felder);
  return !felder.HasFailed();
}

bool Y_BelegTransferHelper::ReadTransferBelegDataShortFileHeader(const Y_ExchangeItemClass* root,
                                                                 Y_TransferBelegHeader& header, Y_Error& error) {
  const Y_ExchangeItemClass* const quelle = root ? YRequiredClass(*root, L"header", &error) : nullptr;
  const Y_ExchangeValue* const wert = quelle ? YRequiredValue(*quelle, L"source", &error) : nullptr;
  if (!wert) return false;
  Y_AtTransferBelegSrc source;
  if (!source.Set(wert->GetStringValue().ToUpper(), &error)) return false;  // some write "Schueco"
  // Set can succeed and still leave the source empty; that counts as missing.
  if (source.IsEmpty()) error.AddTailErrKey(L"YAPPFW_ERR_MISSING_XVALUE", {L"source"});
  else header.SetQuelle(source);
  return !source.IsEmpty();
}

bool Y_BelegTransferHelper::ReadTransferBelegDataFileHeader(const Y_ExchangeItemClass* root,
                                                            Y_TransferBelegHeader& header, Y_Error& error) {
  Y_TransferBelegHeader gelesen;
  if (!ReadTransferBelegDataShortFileHeader(root, gelesen, error)) return false;
  // Neither pointer can be null here: the short read has already found the root and its header.
  const Y_ExchangeItemClass& quelle = *root->GetItemClass(L"header");
  // The version entry may be missing, but one that is there has to pass the range 1 to 4.
  if (quelle.GetItem(L"version") && quelle.CheckVersionRange(1, Version) < 0) return false;  // others write none
  Y_Fields felder = Y_Fields::FromItem(&quelle);
  gelesen.Fields(felder);
  if (felder.HasFailed()) error.AddTailErrKey(L"YCALC_ERR_HEADER");
  else header = gelesen;
  return !felder.HasFailed();
}
