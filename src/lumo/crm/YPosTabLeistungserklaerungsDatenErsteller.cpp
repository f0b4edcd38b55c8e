/*
 * Builds the "posliste" for declarations of performance and asks a service for technical data on
 * the way. DoWork first stores the settings and the timestamp, because GetPosDopNr reads both for
 * a written position. The tree walk then passes through VisitEntry, which reports progress, and
 * fills an item in EntryToExchangeItem: numbers, measures, required classes and finally the
 * service's answer.
 */
#include "lumo/crm/YPosTabLeistungserklaerungsDatenErsteller.h"

#include "lumo/crm/YMengeLeistungserklaerungsDatenErsteller.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/production/YTechnikAnfrage.h"
#include "lumo/services/YServiceCall.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YGuid.h"

using Ersteller = Y_PosTabLeistungserklaerungsDatenErsteller;

// Restricts the tree walk to constructions and switches off their children.
Ersteller::Y_PosTabLeistungserklaerungsDatenErsteller(IWorkSpace* workSpace, Item* ziel, IWorkerThread* thread)
    : Y_LeistungserklaerungsDatenErstellerBasis(workSpace, ziel, thread),
      Y_PosTabBaumErsteller({.Geschrieben = KonstruktionsEntry, .MitKindern = 0}, GetError()) {}

bool Ersteller::DoWork(Y_PosTab* posTab, const Y_LeistungserklaerungsSettings& settings) {
  if (!posTab || !posTab->GetOwner() || !GetZiel()) return false;
  m_settings = settings;
  // A missing time format does not stop the list: it is written with an empty timestamp in the
  // declaration numbers, and DoWork returns false at the end.
  const bool mitZeit = InitTimestamp();
  return WritePositionen(*posTab, GetZiel()->AddNew<Liste>(L"posliste"), GetWorkerThread()) && mitZeit;
}

// Taken once per run, so that the positions of one run share the same stamp. A failure also clears
// the stamp of an earlier run.
bool Ersteller::InitTimestamp() {
  const Y_LStringW name = YGetSettings().GetStdFormatServer().GetFormatName();
  const auto format = YGetFormatServer().GetFormat<Y_DateFormat>(name);
  m_timestamp = format ? format->ToString(Y_DateTime::GetActualDateTime()) : Y_LStringW();
  return format || YFail(GetError(), L"LUMO_ERR_ZEITFORMAT_MISSING", {name});
}

bool Ersteller::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  ReportPositionProgress(entry);
  return Y_PosTabBaumErsteller::VisitEntry(entry, kind);
}

bool Ersteller::IsAusgelassen(const IPosTabEntry& entry, Kinds) const { return entry.IsBedarf(); }

bool Ersteller::EntryToExchangeItem(IPosTabEntry& entry, Kinds, Item& item) {
  // The cast is unchecked and holds because the constructor lets the tree writer write
  // constructions alone. Widening Geschrieben there would break it.
  auto& konstruktion = static_cast<Y_KonstruktionsEntry&>(entry);
  item.AddItem(L"pos_id", Y_Guid().ToKString());  // new in each run
  item.AddItem(L"pos_nr", entry.GetPosNbr().ToString());
  item.AddItem(L"pos_dopnr", GetPosDopNr(konstruktion));
  item.AddItem(L"stk", entry.GetStueck());
  item.AddItem(L"typnr", entry.GetArtikelNr());
  item.AddItem(L"kurzbez", entry.GetKurzBez());
  // Kept instead of returned, so that the required classes and the technical data still reach the
  // item when the measures fail.
  const bool ok = MasseToExchangeItem(konstruktion, item);
  CeWerteToExchangeItem(konstruktion, item);
  return TechnikDatenToExchangeItem(konstruktion, item) && ok;
}

// Joins five parts with "#": company F, document type T, number 4711, position 2 and stamp Z give
// "F#T#4711#2#Z". The position has to belong to a document.
Y_LStringW Ersteller::GetPosDopNr(const IPositionEntry& position) const {
  const IBeleg& beleg = *position.GetBeleg();
  const Y_LStringW teile[] = {m_settings.GetFirma(), beleg.GetBelegArt().GetT(), beleg.GetBelegNummer(),
                              position.GetPosNbr().ToString(), m_timestamp};
  return TokenListToString(teile, L"#");
}

bool Ersteller::MasseToExchangeItem(IPositionEntry& position, Item& item) {
  Y_MengeLeistungserklaerungsDatenErsteller masse(m_workSpace, &item, GetWorkerThread());
  // The temporary quantity object lives until the end of the full expression, so the raw pointer
  // is valid throughout DoWork. If it is null, DoWork returns false and the helper's error is
  // passed on to this object.
  return masse.DoWork(position.CreateMengenBearbeiter(true).get(), m_settings) || YFail(GetError(), masse.GetError());
}

void Ersteller::CeWerteToExchangeItem(const Y_KonstruktionsEntry& konstruktion, Item& item) {
  const Y_KonstruktionsAnforderung verlangt = konstruktion.GetAnforderungsDaten();
  Item& werte = item.AddNew<Item>(L"cewerte");
  // GetIftDinValue cuts the key after its first underscore: "WINDLAST_B3" is written as "B3". A
  // key without an underscore is kept whole, since npos + 1 wraps to 0.
  werte.AddItem(L"widerstand_gegen_windlast", GetIftDinValue(verlangt.GetWindlastWert()));
  werte.AddItem(L"schlagregendichtheit", GetIftDinValue(verlangt.GetSchlagregenDichtheitsWert()));
  werte.AddItem(L"luftdurchlaessigkeit", GetIftDinValue(verlangt.GetLuftdurchlaessigkeitsWert()));
}

bool Ersteller::TechnikDatenToExchangeItem(const Y_KonstruktionsEntry& konstruktion, Item& item) {
  const Y_TechnikAuswertArt auswertung = Y_TechnikAuswertArt::MatUndZeitenAuswertung();
  Y_ServiceCall call(m_workSpace, &GetError());
  const Y_TechnikAnfrage anfrage(call.GetRequest(), konstruktion);
  anfrage.Id();
  // Of a construction the service takes two of the three texts that anfrage.Modul() writes.
  call.With(L"modulname", konstruktion.GetModulName()).With(L"modulsektion", konstruktion.GetTechnicKey().GetSection());
  anfrage.Grunddaten().Nr().Technikdaten().AuswertArt(auswertung);
  auto& anbauten = call.GetRequest().AddNew<Liste>(L"anbauten");
  // The attachments go into the same request, so they have to be added before Ask. They use the
  // same kind of evaluation as the construction.
  for (const Y_AnbauEntry* anbau : konstruktion.GetAnbauten())
    Y_TechnikAnfrage(anbauten.AddNew<Item>(L"anbaute"), *anbau)
        .Id()
        .Modul()
        .PreisTabellenFormel()
        .AuswertArt(auswertung);

  const auto antwort = call.Ask(Y_ServiceCall::Inputsvc, L"$get_pos_ift_le_daten");
  // No answer is a failure, while an answer without "technik_daten" is not: the item then simply
  // lacks that part. Otherwise the part is taken out of the answer and its ownership moves to the
  // item.
  if (!antwort) return false;
  if (auto erreicht = antwort->ExtractItemAlive(L"technik_daten")) item.AddItem(std::move(erreicht));
  return true;
}
