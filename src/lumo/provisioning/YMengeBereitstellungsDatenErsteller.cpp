/*
 * Writes the quantity of one entry and then its single measures, as a visitor that is sent on from
 * the one to the others. VisitArtikelMenge puts the amounts into the target item, opens the list
 * "masse" and lets each measure accept this same object; the visits of the measures end in
 * AddMass. m_masse links the two steps: it points to that list only while the loop runs.
 */
#include "lumo/provisioning/YMengeBereitstellungsDatenErsteller.h"

#include "lumo/measures/YArtikelMenge.h"
#include "lumo/measures/YAufmassListenMass.h"
#include "lumo/measures/YEinzelMass.h"
#include "lumo/measures/YFormelMass.h"
#include "platform/core/YArchive.h"
#include "platform/core/YStored.h"

using Ersteller = Y_MengeBereitstellungsDatenErsteller;

Ersteller::Y_MengeBereitstellungsDatenErsteller(IWorkSpace* workSpace, IWorkerThread* thread)
    : Y_BereitstellungsDatenErstellerBasis(workSpace, Mode_Standard, nullptr, thread) {
  CreateEigenesZiel(L"positionsmasse");
  AddVersion(1);
}

Ersteller::Y_MengeBereitstellungsDatenErsteller(IWorkSpace* workSpace, Item& ziel, IWorkerThread* thread)
    : Y_BereitstellungsDatenErstellerBasis(workSpace, Mode_Standard, &ziel, thread) {
  AddVersion(1);
}

bool Ersteller::VisitArtikelMenge(Y_ArtikelMenge& menge) {
  Item& item = *GetZiel();
  item.AddItem(L"menge", menge.GetGesamtMenge(Y_ArtikelMenge::OriginalEinheit).GetValue());
  item.AddItem(L"mindestmenge", menge.GetMindestMenge().GetValue());
  item.AddItem(L"einheit", menge.GetEinheitKurzBez(Y_ArtikelMenge::OriginalEinheit));

  Liste modi(L"bermodi");
  bool ok = menge.GetTechnikBerModi().ToExchangeItem(&modi);
  item.AddItem(L"bermodibin", X_Blob(YStored(modi)));

  m_masse = &item.AddNew<Liste>(L"masse");
  // A measure that fails turns the answer to false, but the ones after it are still visited.
  for (IMass* mass : menge.GetEinzelMengen()) ok &= mass->Accept(*this);
  m_masse = nullptr;
  return ok;
}

bool Ersteller::VisitEinzelMass(Y_EinzelMass& mass) { return AddMass(mass, {mass.GetMenge().GetValue()}); }
bool Ersteller::VisitFormelMass(Y_FormelMass& mass) { return AddMass(mass, {mass.GetMenge().GetValue()}); }

bool Ersteller::VisitAufmassListenMass(Y_AufmassListenMass& mass) {
  Y_Real_Array<> werte;
  return mass.GetMassWerte(werte) && AddMass(mass, werte);
}

bool Ersteller::AddMass(const IMass& mass, const Y_Real_Array<>& werte) {
  if (!m_masse) return false;
  Item& item = m_masse->AddNew<Item>(GetMassKey(mass));
  item.AddItem(L"mindestmass", mass.GetStartMenge().GetValue());
  item.AddItem(L"einheit", mass.GetEinheitKurzBez());
  item.AddItem(L"mass_count", werte.Anzahl());
  // The values 1.2, 0.8 and 2.0 give mass_count 3 and the fields mass0, mass1 and mass2; the count
  // tells a reader how many fields to expect.
  for (std::size_t i = 0; i < werte.size(); ++i) item.AddItem(L"mass" + MakeString(i), werte[i]);
  return true;
}
