/*
 * Fills the parameters of the service calls that have a module evaluate an entry anew. The mode
 * bits handed to the constructor decide which standards and which price basis are named in the
 * request. A construction writes itself and then its attachments, each into an element of its own,
 * while the three kinds of technique entry share one template. The entries are only read here;
 * sending the request and taking the answer is left to the deriving visitors.
 */
#include "lumo/evaluation/YAuswertungsVisitorBasis.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/production/YTechnikAnfrage.h"
#include "lumo/production/YTechnikStueckListEntry.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"

bool Y_AuswertungsVisitorBasis::FillServiceCallParams(Y_ExchangeItemClass& params,
                                                      const Y_KonstruktionsEntry* entry) const {
  params.AddItem(L"renew_use_std", IsModeSet(StandardDaten));
  FillKonstruktivBasis(Y_TechnikAnfrage(params, *entry)
                           .Id()
                           .Sprache()
                           .GpSprache()
                           .Grunddaten()
                           .Technikdaten()
                           .Modul()
                           .PreisTabellenFormel());
  // The sequence is added before the loop, so a construction without attachments still sends an
  // empty "anbauten".
  auto& anbauten = params.AddNew<Y_ExchangeItemSequence>(L"anbauten");
  for (const Y_AnbauEntry* anbau : entry->GetAnbauten()) {
    const Y_TechnikAnfrage werte(anbauten.AddNew<Y_ExchangeItemClass>(L"anbaute"), *anbau);
    FillKonstruktivBasis(werte.ServiceObj().Id().Modul().Technikdaten().PreisTabellenFormel().ServiceDaten());
  }
  return true;
}

void Y_AuswertungsVisitorBasis::FillKonstruktivBasis(const Y_TechnikAnfrage& werte) const {
  // The two modes are tested independently. RenewMode() sets 0x1 and 0x1000, so only this line
  // writes a basis; VglKalkMode() is 0x4 and gets only the calculation below; FolgeBelegAnfrage()
  // has neither bit, and no basis is written at all.
  if (IsModeSet(EigeneBasis)) werte.Nr().PreisBasis().PreisTabelle().Datengeber().AuswertArt();
  if (!IsModeSet(AlsKalkulation)) return;
  werte.PreisBasis(Y_AtArtikelPreisBasis::Kalkulation()).PreisTabelle().Datengeber();
  werte.AuswertArt(Y_TechnikAuswertArt::MatUndZeitenAuswertung());
}

void Y_AuswertungsVisitorBasis::FillArtikelParams(Y_ExchangeItemClass& params, const Y_ID& artikel) const {
  params.AddItem(L"renew_artikel_use_std", IsModeSet(StandardDaten));
  params.AddItem(L"id", artikel);
}

// The definition can stay in this source file because the template is private and the three
// overloads below instantiate it here. They differ only in the static type of the entry, which the
// template needs for the article id, the basic number and the request.
template <class Entry>
bool Y_AuswertungsVisitorBasis::FillTechnikArtikelParams(Y_ExchangeItemClass& params, const Entry& entry) const {
  FillArtikelParams(params, entry.GetArtikelId());
  params.AddItem(L"key", entry.GetBasisArtikelNr());
  const Y_TechnikAnfrage werte(params, entry);
  werte.Technikdaten().Modul();
  // Unlike a construction, an article names no price table here.
  if (IsModeSet(EigeneBasis)) werte.PreisBasis().Datengeber().AuswertArt();
  if (IsModeSet(AlsKalkulation)) {
    werte.PreisBasis(Y_AtArtikelPreisBasis::Kalkulation()).Datengeber();
    werte.AuswertArt(Y_TechnikAuswertArt::MatUndZeitenAuswertung());
  }
  werte.ServiceDaten();
  return true;
}

bool Y_AuswertungsVisitorBasis::FillServiceCallParams(Y_ExchangeItemClass& params,
                                                      const Y_TechnikArtikelEntry* entry) const {
  return FillTechnikArtikelParams(params, *entry);
}
bool Y_AuswertungsVisitorBasis::FillServiceCallParams(Y_ExchangeItemClass& params,
                                                      const Y_TechnikStueckListEntry* entry) const {
  return FillTechnikArtikelParams(params, *entry);
}
bool Y_AuswertungsVisitorBasis::FillServiceCallParams(Y_ExchangeItemClass& params,
                                                      const Y_TechnikZubehoerEntry* entry) const {
  return FillTechnikArtikelParams(params, *entry);
}
