/*
 * Writes a quantity and its single measures by visiting them. VisitArtikelMenge fills the root and
 * opens the list "masse"; each measure then calls back into the method for its kind, which adds
 * its entry through AddMass. The measures therefore depend on m_masse having been set by the
 * quantity.
 */
#include "lumo/transfer/YMengeTransferDatenErsteller.h"

#include "lumo/measures/YAufmassListenMass.h"
#include "lumo/measures/YEinzelMass.h"
#include "lumo/measures/YFormelMass.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "platform/core/YStored.h"

using Self = Y_MengeTransferDatenErsteller;

// No setting bears on a quantity, so their tables of numbers are not copied for every entry.
bool Self::MengeToExchangeItem(Y_PosTabEntryMenge* menge, const Y_TransferBelegExportSettings&) {
  // The second question about an abort turns a visit that was stopped on its way into a failure.
  return menge && m_root && !HasToAbort() && menge->Visit(*this) && !HasToAbort();
}

bool Self::VisitArtikelMenge(Y_ArtikelMenge& menge) {
  if (!m_root) return false;
  m_root->AddItem(L"menge", menge.GetGesamtMenge(Y_ArtikelMenge::OriginalEinheit).GetValue());
  m_root->AddItem(L"einheit", menge.GetEinheitKurzBez(Y_ArtikelMenge::OriginalEinheit));
  m_root->AddItem(L"aufmass", menge.IsAufmassBildenActive());
  m_root->AddItem(L"vermassung", menge.GetVermassungsArt().Get());
  m_root->AddItem(L"mengenbasis", menge.GetMengenBasis().Get());
  m_root->AddItem(L"mass_formel", menge.GetFormel());
  // These parts of the quantity travel only between exchange documents.
  if (m_mode & ModeAustauschBeleg) {
    m_root->AddItem(L"bermodi", X_Blob(YStored(menge.GetTechnikBerModi())));
    m_root->AddItem(L"mindestmenge", menge.GetMindestMenge().GetValue());
    m_root->AddItem(L"formelmenge", menge.GetFormelMenge().GetValue());
    m_root->AddItem(L"handmenge", menge.GetHandeingabeMenge().GetValue());
  }
  m_masse = &m_root->AddNew<Y_ExchangeItemSequence>(L"masse");
  bool ok = true;
  for (IMass* mass : menge.GetEinzelMengen()) ok &= mass->Accept(*this);
  return ok;
}

// The class name of the measure becomes the element name, which tells the kinds apart. Null if no
// list is open yet.
Y_ExchangeItemClass* Self::AddMass(const IMass& mass) {
  if (!m_masse) return nullptr;
  auto& item = m_masse->AddNew<Y_ExchangeItemClass>(mass.LowerClassName());
  item.AddItem(L"einheit", mass.GetEinheitKurzBez());
  item.AddItem(L"mass_text", mass.GetMassText());
  return &item;
}

bool Self::VisitEinzelMass(Y_EinzelMass& mass) {
  Y_ExchangeItemClass* const item = AddMass(mass);
  return item && item->AddItem(L"mass", mass.GetMenge().GetValue());
}

bool Self::VisitFormelMass(Y_FormelMass& mass) {
  Y_ExchangeItemClass* const item = AddMass(mass);
  // Written only if it is true, so a missing item stands for a measure that was not adapted.
  if (item && m_mode & ModeAustauschBeleg && mass.IsMassAngepasst()) item->AddItem(L"angepasst", true);
  return item && item->AddItem(L"mass_formel", mass.GetFormel()) && item->AddItem(L"mass", mass.GetMenge().GetValue());
}

bool Self::VisitAufmassListenMass(Y_AufmassListenMass& mass) {
  Y_ExchangeItemClass* const item = AddMass(mass);
  Y_Real_Array<double> werte;
  if (!item || !mass.GetMassWerte(werte)) return false;
  item->AddItem(L"mass_count", werte.Anzahl());
  // The values are numbered from 0: three of them give a "mass_count" of 3 and the items "mass0"
  // to "mass2".
  for (int i = 0; const double wert : werte) item->AddItem(L"mass" + MakeString(i++), wert);
  return true;
}
