// The six kinds of documents that go between companies.
#include "lumo/documents/YAusgehendeBestellung.h"
#include "lumo/documents/YAusgehenderAustauschBeleg.h"
#include "lumo/documents/YEingehenderAustauschBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "platform/appfw/YRequired.h"

// ---- Incoming

void Y_EingehenderAustauschBeleg::Fields(Y_Fields& f) {
  Y_InTransferBeleg::Fields(f);
  f({}, m_nachfolgerArt);
}

bool Y_EingehenderAustauschBeleg::BaseDataToExchangeItem(Y_ExchangeItemClass& item,
                                                         Y_ExchangeContainerInfo* info) const {
  if (!Y_InTransferBeleg::BaseDataToExchangeItem(item, info)) return false;
  // BaseDataFromExchangeItem reads the same key; the two have to change together.
  item.AddItem(L"nachfolgerbelegart", m_nachfolgerArt.Get());
  return true;
}

bool Y_EingehenderAustauschBeleg::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item,
                                                           Y_ExchangeContainerInfo* info) {
  if (!Y_InTransferBeleg::BaseDataFromExchangeItem(item, info)) return false;
  // The result is ignored, so an item without this entry is still accepted.
  YReadValue(item, L"nachfolgerbelegart", m_nachfolgerArt);
  return true;
}

void Y_EingehenderAustauschBeleg::CopyBaseDataFrom(const Y_Beleg& other) {
  Y_InTransferBeleg::CopyBaseDataFrom(other);
  // The other document has to be an incoming transfer document, as the pointer is dereferenced at
  // once.
  m_nachfolgerArt = other.GetInTransferBeleg()->GetNachfolgerBelegArt();
}

// ---- Outgoing

// The conditions of our customer are not those of our supplier.
bool Y_AusgehendeBestellung::TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) {
  // So the base class is not asked for this part: only what TakeObjektKalkulation takes comes
  // along.
  if (teil == Y_BelegKopfTeil::Kondition) return TakeObjektKalkulation(vorgaenger);
  if (teil != Y_BelegKopfTeil::Termine) return Y_LieferantenBeleg::TakeKopfTeil(teil, vorgaenger);
  const Y_BelegTerminListe* const geplante = FindTermine(vorgaenger);
  // Without dates to take over the call fails, and the planning data stay as they were.
  if (!geplante) return false;
  // A fresh list gets just the three dates for delivery, assembly and shutter delivery; whatever
  // else geplante may hold does not reach the order.
  Y_BelegTerminListe termine;
  termine.SetLieferTermin(geplante->GetLieferTermin());
  termine.SetMontageTermin(geplante->GetMontageTermin());
  termine.SetRolladenLieferTermin(geplante->GetRolladenLieferTermin());
  SetPlanungsDatenIntern(termine);
  return true;
}

bool Y_AusgehendeBestellung::IsVomDatengeber(const IPositionEntry& position) const {
  // A position that the base class denies still counts if it contains entries based on the
  // m_datengeberId of this order.
  return Y_LieferantenBeleg::IsVomDatengeber(position) ||
         position.ContainsDatengeberBasedEntrys(m_datengeberId.ToKid());
}

void Y_AusgehenderAustauschBeleg::Fields(Y_Fields& f) {
  Y_OutTransferBeleg::Fields(f);
  // The class registers a version of its own, after the base part, though it adds no field here.
  f.Version(ClassName(), 1);
}
