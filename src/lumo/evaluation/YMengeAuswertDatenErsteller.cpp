#include "lumo/evaluation/YMengeAuswertDatenErsteller.h"

#include "lumo/measures/YArtikelMenge.h"
#include "lumo/measures/YAufmassListenMass.h"
#include "lumo/measures/YEinzelMass.h"
#include "lumo/measures/YFormelMass.h"
#include "platform/trade/YDatenExportHelper.h"

using Ersteller = Y_MengeAuswertDatenErsteller;

Ersteller::Y_MengeAuswertDatenErsteller(Item* ziel, IWorkerThread* thread)
    : Y_AuswertDatenErstellerBasis(ziel, thread) {
  AddVersion(1);
}

bool Ersteller::VisitArtikelMenge(Y_ArtikelMenge& menge) {
  if (!GetZiel()) return false;
  bool ok = Y_DatenExportHelper::MengeToExchangeItem(menge.GetGesamtMenge(Y_ArtikelMenge::OriginalEinheit),
                                                     GetZiel()->AddNew<Item>(L"menge"));
  m_menge = &menge;
  m_masse = &GetZiel()->AddNew<Liste>(L"masse");
  for (IMass* mass : menge.GetEinzelMengen()) ok &= mass->Accept(*this);
  m_masse = nullptr;
  return ok;
}

bool Ersteller::VisitEinzelMass(Y_EinzelMass& mass) {
  Item* const item = AddMassMitWert(mass);
  // The technique module names width and height so.
  if (item && !m_menge->GetTechnikBerModi().IsEmpty() && (mass.IsBreite() || mass.IsHoehe()))
    item->AddItem(L"mass_value_tec", GetTechnikMass(mass.IsBreite() ? L"B1" : L"B2"));
  return item;
}

bool Ersteller::VisitFormelMass(Y_FormelMass& mass) { return AddMassMitWert(mass); }

bool Ersteller::VisitAufmassListenMass(Y_AufmassListenMass& mass) {
  Item* const item = AddMass(mass, mass.GetNbrOfValues());
  if (!item) return false;
  auto& werte = item->AddNew<Liste>(L"mass_list");
  for (const Y_AufmassListenMass::Entry& zeile : mass.GetEintraege()) werte.AddItem(L"mass_value", zeile.Wert);
  return true;
}

Y_ExchangeItemClass* Ersteller::AddMass(const IMass& mass, int anzahl) {
  if (!m_masse) return nullptr;
  Item& item = m_masse->AddNew<Item>(GetMassKey(mass));
  item.AddItem(L"mass_unit", mass.GetEinheitKurzBez());
  item.AddItem(L"mass_count", anzahl);
  return &item;
}

Y_ExchangeItemClass* Ersteller::AddMassMitWert(const IMass& mass) {
  Item* const item = AddMass(mass, 1);
  if (item) item->AddItem(L"mass_value", mass.GetMenge().GetValue());
  return item;
}

X_Double Ersteller::GetTechnikMass(const Y_LStringW& modus) const {
  for (const Y_TechnikBerModus& wert : m_menge->GetTechnikBerModi())
    if (wert.GetName().CompareNoCase(modus) == 0) return wert.GetMengeExact().GetValue() * 1000.0;
  return {};
}
