/*
 * Walks the places where a process, its documents, positions, totals and deductions hold ids of
 * master data, and hands each usable id to a callback together with the list it belongs to. The
 * Von functions know the places, the VisitKid functions carry each id to the callback and a
 * changed one back. Ids in plain members are changed in place, those behind a getter and a setter
 * by way of a copy. A Von does not descend into the next level, so the caller has to walk
 * documents, entries and lines itself.
 */
#include "lumo/transfer/YVerweise.h"

#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/deductions/YAbzTeilSumme.h"
#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/entries/YArtikelKind.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/core/YHostCall.h"

using enum Y_HeaderListe;

// A reference that has a getter and a setter: Y_VERWEIS(MwstKey, zeile, MwstId) is GetMwstId and SetMwstId.
#define Y_VERWEIS_MIT_KEY(liste, object, Name, key) \
  VisitKid(liste, (object).Get##Name(), [&](const auto& neu) { (object).Set##Name(neu); }, key)
#define Y_VERWEIS(liste, object, Name) Y_VERWEIS_MIT_KEY(liste, object, Name, X_String())

// The callback is reached only here, so this filter holds for all places: an invalid id, or one
// that is not of an entry, is passed over without a word.
void Y_Verweise::VisitKid(Liste liste, Y_ID& kid, const X_String& key) const {
  if (kid.IsValid() && Y_KidFactory::IsKidOfEntry(kid)) m_besuch(liste, kid, key);
}

// A null id stays null. Any other passes through a Y_ID and is written back even if unchanged.
void Y_Verweise::VisitKid(Liste liste, X_Id& kid, const X_String& key) const {
  if (kid.IsNull()) return;
  Y_ID wert = kid.GetValue();
  VisitKid(liste, wert, key);
  kid = wert;
}

// Works on a copy and calls the setter only for a new value: if the callback turns 5 into 9,
// setze(9) runs; if it leaves 5, nothing is set, so a walk that only reads triggers no side
// effects of setters.
template <class Id>
void Y_Verweise::VisitKid(Liste liste, const Id& kid, auto setze, const X_String& key) const {
  Id neu = kid;
  VisitKid(liste, neu, key);
  if (neu != kid) setze(neu);
}

// ---- What processes and documents have alike

void Y_Verweise::Von(Y_Anschrift& anschrift) const {
  // Written out because the setter is SetLand, not SetLandId as Y_VERWEIS would make of it.
  VisitKid(Land, anschrift.GetLandId(), [&](const Y_ID& neu) { anschrift.SetLand(neu); }, {});
}

void Y_Verweise::Von(Y_MWSTTabelle& tabelle) const {
  for (Y_MWSTTabellenEntry& satz : tabelle) Y_VERWEIS(MwstKey, satz, MWSTKeyID);
}

void Y_Verweise::Von(Y_MwstSettings& mwst) const {
  Y_MWSTSystem& system = mwst.GetMwstSystem();  // the settings answer with defaults for what is not stored
  Von(system.GetIterator());
  Y_VERWEIS(MwstKey, system, DefaultMWSTKeyID);
  Y_VERWEIS(MwstKey, system, DefaultMWSTKey2ID);
  Y_VERWEIS(MwstKey, system, Paragraph13MWSTKeyID);
  // region is used only where the call returns true; otherwise there is no id to visit and no
  // schema is set.
  if (Y_ID region; mwst.GetRegionalSchemaID(region))
    VisitKid(MwstRegSchemaKey, region, [&](const Y_ID& neu) { mwst.SetRegionalSchemaID(neu); }, {});
}

void Y_Verweise::Von(Y_KalkSchema& schema) const {
  for (Y_FertZuschlag& zuschlag : schema.GetFertZuschlagIterator()) Y_VERWEIS(KostenStellen, zuschlag, IdKostenStelle);
}

void Y_Verweise::Von(Y_RabattEinstellungen& rabatt) const {
  // The list has to follow the entry: it refers either to an article or to a discount group, and
  // the same id field holds both.
  for (Y_Rabatteintrag& eintrag : rabatt.GetRabattSchema().GetEintragsIterator())
    Y_VERWEIS_MIT_KEY(eintrag.IsArtikel() ? Artikel : RabGruppe, eintrag, Id, eintrag.GetKey());
}

// ---- The process

void Y_Verweise::Von(Y_VkVorgang& vorgang) const {
  auto& daten = vorgang.m_daten;
  for (Y_Anschrift* anschrift : {&daten.anschrift, &daten.lieferAnschrift, &daten.rechnungsAnschrift}) Von(*anschrift);
  VisitKid(Bearbeiter, daten.bearbeiter);
  VisitKid(PosTextSchema, daten.posTextSchema);
  VisitKid(BelegTextSchema, daten.belegTextSchema);
  VisitKid(ErloesKonto, daten.erloesKonto);
  VisitKid(FibuKostenstellen, daten.kostenStelle);
  for (Y_GpToGpRelationList* relationen : {&daten.relationen, &daten.rechnungsEmpfaenger})
    for (Y_GpToGpRelation& relation : *relationen) {
      Y_VERWEIS(GpRelation, relation, Gp);
      if (relation.IsRelationTypeVertreter())
        Y_VERWEIS_MIT_KEY(VetreterRolle, relation, VertreterRolle, relation.GetVertreterRolleKey());
    }
  Von(daten.mwst);
  Von(daten.kalkSchema);
  Von(daten.rabatt);
}

// Writes the three ids as given, without the callback, so the caller has to bring the final ones.
void Y_Verweise::SetPartnerUndRegionen(Y_VkVorgang& vorgang, const Y_ID& gp, const Y_ID& mandantenRegion,
                                       const Y_ID& gpRegion) {
  vorgang.m_daten.gp.SetKid(gp);
  vorgang.m_daten.mandantRegion.schema = mandantenRegion;
  vorgang.m_daten.gpRegion.schema = gpRegion;
}

bool Y_Verweise::VisitBelege(Y_VkVorgang& vorgang, IBelegVisitor& visitor, Y_Error& error,
                             const IWorkerThread* thread) {
  // An abort is tested before each document is fetched and ends the walk with false, but adds
  // nothing to error here; so false with an empty error can mean an abort. Without documents the
  // result is true.
  for (const Y_Ref1To1Beleg* ref : vorgang.GetConstStatusIterator()) {
    IBeleg* const beleg = YHasToAbort(thread) ? nullptr : vorgang.GetIntactBeleg(ref->GetKid(), error);
    if (!beleg || !YNamed(beleg->Visit(visitor), error, beleg)) return false;
  }
  return true;
}

// ---- Documents

void Y_Verweise::Von(IBeleg& dokument) const {
  // The cast is not checked at run time: each IBeleg passed in has to be a Y_Beleg.
  auto& beleg = static_cast<Y_Beleg&>(dokument);
  Y_VERWEIS(GpRelation, beleg.m_gp, Kid);
  for (Y_Anschrift* anschrift : {&beleg.m_anschrift, &beleg.m_lieferAnschrift, &beleg.m_rechnungsAnschrift})
    Von(*anschrift);
  VisitKid(Bearbeiter, beleg.m_bearbeiterId);
  VisitKid(PosTextSchema, beleg.m_posTextSchemaId);
  VisitKid(BelegTextSchema, beleg.m_belegTextSchemaId);
  VisitKid(ErloesKonto, beleg.m_erloesKontoId);
  VisitKid(FibuKostenstellen, beleg.m_kostenStelleId);
  Von(beleg.m_mwst);
  Von(beleg.m_kalkSchema);
  Von(beleg.m_rabatt);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
    if (Y_Zahlung* const zahlung = beleg.m_zahlung.get(); zahlung)
      for (Y_SummeJeMwstEntry& summe : zahlung->GetZuZahlendeBetraegeJeMwst(ansicht)) VisitKid(MwstKey, summe.MwstId);
  if (HasPositionen(beleg) && !beleg.IsGutschrift() && !beleg.IsBuergschaftsRechnung())  // they get no new elements
    Von(*beleg.GetEinstellungsDaten());

  if (Y_OutTransferBeleg* const ausgehend = beleg.GetOutTransferBeleg()) {
    VisitKid(Empfaenger, ausgehend->m_empfaenger.id, ausgehend->m_empfaenger.nummer);
    VisitKid(EmpfaengerRegSchema, ausgehend->m_empfaenger.regschemaId);
  }
  if (auto* const anLieferant = dynamic_cast<Y_LieferantenBeleg*>(&beleg))
    VisitKid(Datengeber, anLieferant->m_datengeberId);
  // What follows is for transfer documents only. The address is worked on as a copy, so it has to
  // be set again for new ids to arrive; this happens even if none has changed.
  if (!beleg.IsTransferBeleg()) return;
  Y_Anschrift lieferung = beleg.GetLieferAnschrift();  // such a document has one of its own
  Von(lieferung);
  beleg.SetLieferAnschrift(lieferung);
}

void Y_Verweise::Von(Y_BelegEinstellungen& einstellungen) const {
  for (Y_BelegEinstellung* einstellung : einstellungen.GetIterator()) {
    for (Y_StcklistenArtikel& artikel : einstellung->GetZubehoerListe())
      Y_VERWEIS_MIT_KEY(Artikel, artikel, IdVKArtikel, artikel.GetVKArtikelNr());
    for (Y_BelegEinstellungAnbautenEntry* anbau : einstellung->GetAnbautenListe())
      Y_VERWEIS_MIT_KEY(Anbauten, *anbau, InputsvcEntryId, anbau->GetInputsvcEntryNr());
  }
}

// Read-only access to an id that Von leaves out, so the callback does not see it.
const X_Id& Y_Verweise::GetVertriebsGebietId(const IBeleg& beleg) {
  return static_cast<const Y_Beleg&>(beleg).m_vertriebsGebietId;
}

// Names the kinds without lines in the position table; a new kind of document counts as having
// them until it is added here.
bool Y_Verweise::HasPositionen(const IBeleg& beleg) {
  return !beleg.IsAbschlagsZahlung() && !beleg.IsLeistungsVerzeichnis() && !beleg.IsLvAbrechnung();
}

// ---- Positions

void Y_Verweise::Von(IPosTabEntry& entry) const {
  Y_PosTabEntryDaten& daten = entry.GetDaten();
  VonKontierung(entry);
  VisitKid(DbSchema, daten.m_dbSchema);
  Y_VERWEIS(Empfaenger, daten.m_lieferInfo, IdLieferant);  // that list is the one of suppliers
  // Read from the entry but written to its price, through a setter of another name, so the macro
  // does not fit.
  VisitKid(RabGruppe, entry.GetRabattGruppe(),
           [&](const Y_ID& neu) { daten.m_artikelPreis.SetRabattGruppenIdByReferenzAktualisierer(neu); }, {});
  Y_VERWEIS(RabGruppe, daten.m_artikelPreis, StocksvcRabGruppe);
  for (Y_EinzelZeit& zeit : daten.m_artikelZeit.GetEinzelZeiten()) {  // no time changes, so the totals hold
    Y_VERWEIS(ArbeitsPlatz, zeit, ArbeitsPlatzId);
    Y_VERWEIS(KostenStellen, zeit, KostenStelleId);
  }
  VonArt(entry);
}

// A surcharge has four ids of its own and returns early, so tax keys and Datengeber are not
// visited for it; the rest of Von still runs, with VonArt.
void Y_Verweise::VonKontierung(IPosTabEntry& entry) const {
  if (auto* const zuschlag = dynamic_cast<Y_ZuschlagFaktorEntry*>(&entry)) {  // the rest is its position's
    VisitKid(ErloesKonto, zuschlag->m_eigene[Y_ZuschlagFaktorEntry::Erloeskonto]);
    VisitKid(FibuKostenstellen, zuschlag->m_eigene[Y_ZuschlagFaktorEntry::KostenStelle]);
    VisitKid(WarenGruppen, zuschlag->m_eigene[Y_ZuschlagFaktorEntry::WarenGruppe]);
    VisitKid(ProviGruppen, zuschlag->m_eigene[Y_ZuschlagFaktorEntry::Provision]);
    return;
  }
  Y_PosTabEntryDaten& daten = entry.GetDaten();
  VisitKid(ErloesKonto, daten.m_erloeskonto);
  VisitKid(FibuKostenstellen, daten.m_fibuKostenStelle);
  VisitKid(WarenGruppen, daten.m_warenGruppe);
  VisitKid(ProviGruppen, daten.m_provision);
  VisitKid(Datengeber, daten.m_datengeber);
  VisitKid(MwstKey, daten.m_mwstKey);
  VisitKid(MwstKey, daten.m_mwst2Key);
}

// The tests do not exclude each other: an entry that matches several has the ids of each visited.
// Where a key goes along, it is the entry's article number.
void Y_Verweise::VonArt(IPosTabEntry& entry) const {
  if (const Y_ArtikelDaten* const artikel = YArtikelDatenVon(entry))  // its own: no more const than the entry
    VisitKid(Artikel, const_cast<Y_ID&>(artikel->m_artikelId), entry.GetArtikelNr());
  if (auto* const anbau = dynamic_cast<Y_AnbauEntry*>(&entry))
    VisitKid(Anbauten, anbau->GetKonstruktivWerte().m_inputsvcEntryId, entry.GetArtikelNr());
  if (auto* const zuschlag = dynamic_cast<Y_ZuschlagFaktorEntry*>(&entry); zuschlag && zuschlag->GetAnbau())
    Y_VERWEIS(Anbauten, *zuschlag, AnbauRef);
  if (auto* const konstruktion = dynamic_cast<Y_KonstruktionsEntry*>(&entry)) {
    VisitKid(Typen, konstruktion->GetKonstruktivWerte().m_inputsvcEntryId, entry.GetArtikelNr());
    for (Y_CETextZuordnung& text : konstruktion->GetKonstruktionsWerte().m_ceTexte) Y_VERWEIS(Text, text, CETextRef);
  }
}

// ---- Totals and deductions

void Y_Verweise::Von(Y_NettoSummenListe& summen) const {
  // Each sum has two tax keys and a discount carrier, whose id is visited under WarenGruppen.
  for (Y_NettoSummenListEntry& summe : summen) {
    VisitKid(MwstKey, summe.IdMwst);
    VisitKid(MwstKey, summe.IdMwst2);
    VisitKid(WarenGruppen, summe.IdRabattTraeger);
  }
}

void Y_Verweise::Von(Y_RabattSummenListe& summen) const {
  for (Y_RabattSummenListEntry& summe : summen) VisitKid(WarenGruppen, summe.IdRabattTraeger);
}

// Covers the sums the table holds itself, for each view; its lines need a call of their own.
void Y_Verweise::Von(Y_SumTab& table) const {
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Von(table.GetPositionsNettoSummen(ansicht));
    Von(table.GetDienstleistungsNettoSummen(ansicht));
    Von(table.GetRabattSummen(ansicht));
  }
}

void Y_Verweise::Von(ISumTabEntry& line) const {
  if (line.GetImportedZuAbschlagEntry()) return;  // it has no master data yet
  // These tests are no alternatives either: a line of several kinds has the ids of each visited.
  if (auto* const zeile = dynamic_cast<Y_GebuchteZeile*>(&line)) {
    Y_VERWEIS(ErloesKonto, *zeile, ErloesKontoID);
    Y_VERWEIS(FibuKostenstellen, *zeile, FibuKostenStelleID);
    Y_VERWEIS(WarenGruppen, *zeile, WarengruppeID);
    VisitKid(MwstKey, zeile->GetMwstId(), [&](const Y_ID& neu) { zeile->SetMwst(neu); }, {});
    VisitKid(MwstKey, zeile->GetMwst2Id(), [&](const Y_ID& neu) { zeile->SetMwst2(neu); }, {});
  }
  if (auto* const zeile = dynamic_cast<Y_ZuAbschlagVorMwstEntry*>(&line)) {
    Y_VERWEIS(ProviGruppen, *zeile, ProvisionsGruppeID);
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) Von(zeile->m_berechneteAnteile[ansicht]);
  }
  if (Y_WarenGruppenRabattEntry* const rabatt = line.GetWarenGruppenRabattEntry()) {
    // The groups are changed in a copy and set again as a whole, also if none is new: {3, 7} with
    // 7 turned into 12 is set as {3, 12}.
    std::vector<Y_ID> gruppen(rabatt->GetBezWarenGruppen().begin(), rabatt->GetBezWarenGruppen().end());
    for (Y_ID& gruppe : gruppen) VisitKid(WarenGruppen, gruppe);
    rabatt->SetBezWarenGruppen(Y_Kid_Set(gruppen));
  }
  if (auto* const zeile = line.GetMwstSummenEntry()) Y_VERWEIS(MwstKey, *zeile, IdMwstKey);
  if (auto* const zeile = line.GetZahlBarTeilSummenJeMwstEntry()) Y_VERWEIS(MwstKey, *zeile, IdMwstKey);
  if (auto* const zeile = line.GetRabattSummenEntry()) Y_VERWEIS(WarenGruppen, *zeile, IdWarenGruppe);
  VonAbzug(line);
}

// The amounts inside a down payment or partial invoice carry ids too: for each view, net sums and
// service sums are walked like those of the table.
void Y_Verweise::VonAbzug(ISumTabEntry& line) const {
  const auto vonSummen = [&](auto& summen) {
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
      Von(summen[ansicht].Netto);
      Von(summen[ansicht].DienstNetto);
    }
  };
  if (Y_AbschlagZahlungsEntry* const abschlag = line.GetAbschlagZahlungsEntry()) {
    VisitKid(MwstKey, abschlag->m_mwstKey);
    vonSummen(abschlag->m_berechnet);
    vonSummen(abschlag->m_erhalten);
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
      for (Y_SummeJeMwstEntry& summe : abschlag->m_gefordert[ansicht]) VisitKid(MwstKey, summe.MwstId);
  }
  if (Y_TeilRechnungsEntry* const rechnung = line.GetTeilRechnungsEntry()) {
    Y_VERWEIS(MwstKey, rechnung->m_mwst, MWSTKeyID);
    Von(rechnung->m_mwst2);
    vonSummen(rechnung->m_rechnung);
  }
}

void Y_Verweise::Von(IAbzTabEntry& row) const {
  if (!row.SupportsUebernahme() && !row.IsAftTeilSummenEntry()) return;  // a sum over all keys
  Y_VERWEIS(MwstKey, row, MwstId);
  if (auto* const teil = dynamic_cast<Y_AbzTeilSumme*>(&row)) Y_VERWEIS(MwstKey, *teil, Mwst2Id);
  Y_AbzPosEntry* const position = row.GetAbzPosEntry();
  if (!position) return;
  // Not the lambda of VonAbzug: these sums name their parts differently and have discount sums
  // besides.
  const auto vonSummen = [&](auto& summen) {
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
      Von(summen[ansicht].Netto);
      Von(summen[ansicht].Dienst);
      Von(summen[ansicht].Rabatt);
    }
  };
  vonSummen(position->m_ganz);
  // The share may be missing; the whole is visited each time.
  if (position->m_anteilig) vonSummen(*position->m_anteilig);
}
