/*
 * Turns a process with its documents into an exchange item and back. Plain fields are listed once
 * for both directions, while the sub-items have separate writing and reading steps that must agree
 * on their keys. Documents are written behind those they refer to, because the reader builds its
 * list one by one. Reading accepts older versions too, so the version is settled before any other
 * step and later steps branch on it. If the process already has documents, the item is first read
 * into a second process, and only a success there lets it replace anything here.
 */
#include <unordered_set>

#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YSnapshot.h"
#include "lumo/process/YVkVorgang.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YHostCall.h"
#include "platform/core/YReadDispensable.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
// The newest version that the reader accepts and the one that is written. The steps it has taken
// show in the reader: 2 brought "nachtragstextliste", 3 "rechnungsempfaenger", 4
// "projektverzeichnis" and 5 "rabeinst". A further step needs a branch there for the items before
// it.
constexpr int CurrentVersion = 5;

// The documents, each behind those that it refers to: the reader looks for them among the documents before it.
class Lesefolge {
 public:
  explicit Lesefolge(const Y_VkVorgang& vorgang) : m_vorgang(vorgang) {}
  // Goes down to the references first and appends the document last. If an invoice refers to an
  // order and the order to an offer, Add(invoice) leaves offer, order, invoice, in whatever order
  // the process lists them.
  void Add(const IBeleg& beleg) {
    // The entry is made before going down. So a document reached by several ways is listed once,
    // and two that refer to each other do not recurse forever.
    if (!m_gesehen.insert(&beleg).second) return;
    AddBezug(beleg.GetReferenzBelegId());
    AddBezug(beleg.GetVorgaengerBelegId());
    if (const Y_OutTransferBeleg* const transfer = beleg.GetOutTransferBeleg())
      AddBezug(transfer->GetUrReferenzBelegId());
    Belege.push_back(&beleg);
  }
  // The pointers belong to the process, which has to outlive this list.
  std::vector<const IBeleg*> Belege;

 private:
  void AddBezug(const X_Id& kid) {
    // An empty id, or one for which the process has no document, adds nothing.
    if (const IBeleg* const bezug = kid.IsNull() ? nullptr : m_vorgang.GetBeleg(kid.ToKid())) Add(*bezug);
  }
  const Y_VkVorgang& m_vorgang;
  // Also holds the documents whose references are still being followed, and which are therefore
  // not yet in Belege.
  std::unordered_set<const IBeleg*> m_gesehen;
};

}  // namespace

// Nested so that it can reach the private data of the process. Writing is done by static
// functions; an object exists only for one reading and keeps references to the process and the
// item, which must both outlive it.
class Y_VkVorgang::Exchanger {
 public:
  static void Werte(Y_VkVorgang& vorgang, Y_Fields& f);
  static void WriteGp(const Y_VkVorgang& vorgang, Y_ExchangeItemClass& item);
  static void WriteItems(const Y_VkVorgang& vorgang, Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info);
  static bool WriteBelege(const Y_VkVorgang& vorgang, Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info);

  Exchanger(Y_VkVorgang& vorgang, const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info)
      : m_vorgang(vorgang), m_daten(vorgang.m_daten), m_item(item), m_info(info) {}
  bool Read();

 private:
  static void WriteRegion(const Region& region, const Y_LStringW& whose, Y_ExchangeItemClass& item);
  template <class T>
  bool ReadItem(const Y_LStringW& key, T& field) {
    return field.FromExchangeItem(m_item.GetItem(key), m_info);
  }
  template <class T>
  void ReadItemOrWarn(const Y_LStringW& key, T& field);
  bool ReadRequired();
  void ReadAddresses();
  bool ReadRabatt();
  bool ReadTexts();
  bool ReadBelege();

  Y_VkVorgang& m_vorgang;
  // The data of the process itself, not a copy: each reading step takes effect at once, even if a
  // later one fails.
  Daten& m_daten;
  const Y_ExchangeItemClass& m_item;
  Y_ExchangeContainerInfo* const m_info;
  // Set by Read before the steps that branch on it; 0 is below every version that is accepted.
  int m_version = 0;
};

// Also while reading, in the same words
bool Y_VkVorgang::HandleExportProgressBeleg(const Y_ExchangeContainerInfo* info, const Y_LStringW& beleg, int current,
                                            int total) {
  // Without a thread there is nobody to tell and nobody who could stop it, so the work goes on.
  // False means only that the thread has to abort, and the callers pass it on as a failure.
  IWorkerThread* const thread = info ? info->GetWorkerThread() : nullptr;
  if (!thread) return true;
  if (YHasToAbort(thread)) return false;
  const Y_LStringW text = YTextOf(L"LUMO_EXPORT_BELEG", {beleg});
  Y_YappfwModulHelper::ReportThreadProgress(thread, text, current, total, true);
  return true;
}

void Y_VkVorgang::Exchanger::Werte(Y_VkVorgang& vorgang, Y_Fields& f) {
  Daten& daten = vorgang.m_daten;
  // A copy, because the field call needs a variable that it can fill. When writing it carries the
  // present kid out; when loading it is put back with SetKid below.
  X_Id gp = daten.gp.GetKid();
  f.WriteOnly(L"vorgangid", vorgang.GetKid());
  f.WriteOnly(L"classname", daten.className);
  f(L"vorgangnr", daten.nummer, f.IfSet);
  // Has to follow the line that loads the number, since the number range is set to it. If there is
  // no number, the range stays as it is.
  if (f.IsLoading() && !daten.nummer.IsNull()) daten.nummernkreis.SetCurNummer(daten.nummer.GetValue());
  f(L"transfernummer", daten.transferNummer, f.IfSet);
  f(L"extsyskey", daten.extSysKey, f.IfSet);
  f(L"bearbeiter", daten.bearbeiterName);
  f(L"bearbeiterid", daten.bearbeiter);
  f(L"bezeichnung", daten.bezeichnung);
  f(L"abrechnungsart", daten.abrechnungsArt, f.IfKnown | f.IfSet);
  f(L"id", gp);
  if (f.IsLoading()) daten.gp.SetKid(gp);
  f(L"vertriebsgebietid", daten.vertriebsGebiet, f.IfSet);
  f(L"gpanschrift", daten.gpAnschrift);
  f(L"erfassungsdatum", daten.erfassungsDatum);
  // These describe the last change of the stored process, so they are written for information and
  // not taken over by the reader.
  if (!f.IsLoading()) {
    const IUser* const letzter = vorgang.GetLastBearbeiter();
    f.WriteOnly(L"aenderungsdatum", vorgang.GetTimestamp().GetValue().GetDate());
    f.WriteOnly(L"lastbearbeiter", YGetName(letzter));
    f.WriteOnly(L"lastbearbeiterid", vorgang.GetModUser());
  }
  // Each record gets two entries, for example "postextschema" with its short name and
  // "postextschemaid" with its kid. Only the kid is read back.
  const auto stammsatz = [&](const Y_LStringW& key, const auto& server, Y_ID& kid) {
    f.WriteShortName(key, server, kid);
    f(key + L"id", kid);
  };
  stammsatz(L"postextschema", YGetStdPosTextSchemaServer(), daten.posTextSchema);
  stammsatz(L"belegtextschema", YGetStdBelegTextSchemaServer(), daten.belegTextSchema);
  stammsatz(L"defaulterloeskonto", YGetErloesKontenServer(), daten.erloesKonto);
  stammsatz(L"defaultkostenstelle", YGetFIBUKostenStelleServer(), daten.kostenStelle);
  f(L"objkalkversion", daten.objKalkVersion);
  f(L"vorgangsversion", daten.version);
}

// ---- Writing

bool Y_VkVorgang::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const target = YItemClass(item);
  // Tested before anything is written, so a process that is not intact leaves the item untouched.
  if (!target || !YIsIntakt(*this)) return false;
  const Y_AnswerScope answers;  // without its VAT keys, say, nobody could read it again
  target->AddVersionEntry(CurrentVersion, StaticLowerClassName());
  // Kept until the end instead of returning at once: the partner and the sub-items are still
  // written after a failure here, but the documents are not.
  const bool mitWerten = Y_Fields::Write(target, info, *this, Exchanger::Werte);
  Exchanger::WriteGp(*this, *target);
  Exchanger::WriteItems(*this, *target, info);
  // The answers are asked about last, because fetching the documents can leave gaps as well.
  return mitWerten && Exchanger::WriteBelege(*this, *target, info) && answers.AreCompleteOrReport();
}

void Y_VkVorgang::Exchanger::WriteGp(const Y_VkVorgang& vorgang, Y_ExchangeItemClass& item) {
  // The reader takes the partner from "id" alone; both numbers are only written beside it.
  const Y_QuendObjInfo& gp = vorgang.GetGpInfo(false);
  item.AddItem(L"key", gp.GetNr());
  item.AddItem(L"kdnr_intern", gp.GetNrIntern());
  WriteRegion(vorgang.m_daten.mandantRegion, L"mandant", item);
  WriteRegion(vorgang.m_daten.gpRegion, L"gp", item);
}

// "regschemagpid", "regschemagpkurzbez", "isosprachcodegp", "sprachegpkurzbez", "landgpkurzbez"; and
// "regschemamandantid", "regschemamandantkurzbez", "isosprachcodemandant", "sprachemandantkurzbez",
// "landmandantkurzbez".
void Y_VkVorgang::Exchanger::WriteRegion(const Region& region, const Y_LStringW& whose, Y_ExchangeItemClass& item) {
  // Kid and language code come from the process and are written even if this entry is not found.
  // Only the short names depend on it.
  const IRegionalschema* const schema = YGetRegionalschemaServer().GetEntry(region.schema);
  item.AddItem(L"regschema" + whose + L"id", region.schema);
  item.AddItem(L"regschema" + whose + L"kurzbez", YGetKurzBez(schema));
  item.AddItem(L"isosprachcode" + whose, region.isoSprachCode);
  item.AddItem(L"sprache" + whose + L"kurzbez", YGetKurzBez(schema ? schema->GetSprache() : nullptr));
  item.AddItem(L"land" + whose + L"kurzbez", YGetKurzBez(schema ? schema->GetLand() : nullptr));
}

void Y_VkVorgang::Exchanger::WriteItems(const Y_VkVorgang& vorgang, Y_ExchangeItemClass& item,
                                        Y_ExchangeContainerInfo* info) {
  const Daten& daten = vorgang.m_daten;
  // The child already belongs to the item when its address is handed on, and is filled in place.
  // Nobody has to release it.
  const auto newItem = [&](const Y_LStringW& key) { return &item.AddNew<Y_ExchangeItemClass>(key); };
  const auto newList = [&](const Y_LStringW& key) { return &item.AddNew<Y_ExchangeItemSequence>(key); };
  daten.mandantRegion.waehrung.ToExchangeItem(newItem(L"mandantenwaehrung"), info);
  daten.gpRegion.waehrung.ToExchangeItem(newItem(L"gpwaehrung"), info);
  // Asks through the getter and not through the data, so that a stale status is worked out before
  // it is written.
  vorgang.GetVorgangStatus().ToExchangeItem(newItem(L"vorgangstatus"), info);
  daten.anschrift.ToExchangeItem(newItem(L"anschrift"), info);
  daten.rechnungsAnschrift.ToExchangeItem(newItem(L"rechnungsanschrift"), info);
  daten.lieferAnschrift.ToExchangeItem(newItem(L"lieferanschrift"), info);
  daten.itKontakte.ToExchangeItem(newList(L"itkontakte"), info);
  daten.relationen.ToExchangeItem(newList(L"gpzuordnungen"));
  daten.rechnungsEmpfaenger.ToExchangeItem(newList(L"rechnungsempfaenger"));
  daten.mwst.ToExchangeItem(newItem(L"mehrwertsteuereinstellungen"), info);
  daten.rabatt.ToExchangeItem(newItem(L"rabeinst"), info);
  daten.kalkSchema.ToExchangeItem(newItem(L"kalkulationsschema"), info);
  daten.notiz.ToExchangeItem(newItem(L"notiz"));
  daten.projektVerzeichnis.ToExchangeItem(newItem(L"projektverzeichnis"), info);
  // Gets the item itself instead of a child of its own; reading hands it the whole item in the
  // same way.
  daten.dateiAblage.ToExchangeItem(&item, info);
  daten.nachtragsTexte.ToExchangeItem(newList(L"nachtragstextliste"), info);
  daten.alternativenTexte.ToExchangeItem(&item, info);
  daten.einsatzEmpfehlung.ToExchangeItem(newItem(L"einsatzempfehlung"), info);
}

// All documents or none: an export that lacks one, or holds half of one, would pass for whole.
bool Y_VkVorgang::Exchanger::WriteBelege(const Y_VkVorgang& vorgang, Y_ExchangeItemClass& item,
                                         Y_ExchangeContainerInfo* info) {
  // All documents are fetched and checked in a first pass. One that cannot be had or is damaged
  // ends the export before any of them is written.
  Lesefolge folge(vorgang);
  for (Y_Ref1To1Beleg* ref : vorgang.GetStatusIterator()) {
    const IBeleg* const beleg = ref->GetObj(&vorgang);
    if (!beleg) return false;
    if (ref->IsDamaged()) return YReportError(L"ERF_ERR_BELEGDATA_CORRUPT", {ref->GetBelegNummer()});
    folge.Add(*beleg);
  }
  // Built apart and added to the item only when complete, so a stop by the user leaves no partial
  // list in it.
  auto liste = std::make_unique<Y_ExchangeItemSequence>(L"belegliste");
  // The count is that of the documents already finished: with three of them, progress goes 0, 1, 2
  // of 3.
  for (const IBeleg* beleg : folge.Belege)
    if (!HandleExportProgressBeleg(info, beleg->GetBelegNummer(), liste->GetCount(), int(folge.Belege.size())) ||
        !YAddObject(*liste, beleg->LowerClassName(), *beleg, info))
      return false;
  return item.AddItem(std::move(liste));
}

// ---- Reading

// The next save deletes the documents that are replaced here, so another process has to read the item first.
bool Y_VkVorgang::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  // Without documents there is nothing to lose and the trial is left out. This also ends the
  // recursion within the trial process.
  if (GetCountBelege() > 0 && !YProbe([&] { return Y_VkVorgang(GetWorkSpace()).FromExchangeItem(item, info); }))
    return false;
  return YReadItem(item, [&] {
    Y_Error error;
    const bool read = YItemClass(item) && YGuarded(error, Y_ErrorItem(L"Error loading Vorgang: " + item->GetName()),
                                                   [&] { return Exchanger(*this, *YItemClass(item), info).Read(); });
    YReportError(error);
    // Only a complete reading marks the process as initialised.
    if (read) SetInitialised();
    return read;
  });
}

bool Y_VkVorgang::Exchanger::Read() {
  // A negative result stands for a version that is not accepted. Otherwise the number is kept,
  // since addresses, discount and texts are read differently by version.
  m_version = m_item.CheckVersionRange(StaticLowerClassName(), 1, CurrentVersion);
  if (m_version < 0 || !ReadRequired()) return false;
  if (!Y_Fields::Read(&m_item, m_info, m_vorgang, Werte)) return false;
  // Does not last: ReadBelege ends by marking the status stale, and the next GetVorgangStatus
  // works it out anew from the documents.
  ReadItemOrWarn(L"vorgangstatus", m_daten.status);
  ReadAddresses();
  const bool rabattRead = ReadRabatt();  // without them the documents are read all the same, to be looked at
  return YRequiredClass(m_item, L"kalkulationsschema") && ReadItem(L"kalkulationsschema", m_daten.kalkSchema) &&
         ReadTexts() && ReadBelege() && rabattRead;
}

template <class T>
void Y_VkVorgang::Exchanger::ReadItemOrWarn(const Y_LStringW& key, T& field) {
  // Neither a missing item nor one that cannot be read stops the reading. The first becomes a
  // warning, and the result of the second is deliberately dropped.
  Y_Error missing;
  if (YRequiredSequence(m_item, key, &missing))  // a class is a sequence, too
    YReadDispensable([&] { ReadItem(key, field); });
  YGetActiveErrorHandler().HandleWarnings(missing);
}

bool Y_VkVorgang::Exchanger::ReadRequired() {
  Y_Error missing;
  // All eight keys are looked for before the first value is taken, so an item that lacks one
  // changes none of the data.
  if (!Y_YappfwModulHelper::CheckXKeyPresence(
          {L"id", L"mehrwertsteuereinstellungen", L"regschemamandantid", L"isosprachcodemandant", L"mandantenwaehrung",
           L"regschemagpid", L"isosprachcodegp", L"gpwaehrung"},
          &m_item, missing)) {
    return YReportError(missing);
  }
  YReadValue(m_item, L"isosprachcodemandant", m_daten.mandantRegion.isoSprachCode);
  YReadValue(m_item, L"regschemamandantid", m_daten.mandantRegion.schema);
  YReadValue(m_item, L"isosprachcodegp", m_daten.gpRegion.isoSprachCode);
  YReadValue(m_item, L"regschemagpid", m_daten.gpRegion.schema);
  return ReadItem(L"mandantenwaehrung", m_daten.mandantRegion.waehrung) &&
         ReadItem(L"gpwaehrung", m_daten.gpRegion.waehrung) && ReadItem(L"mehrwertsteuereinstellungen", m_daten.mwst);
}

void Y_VkVorgang::Exchanger::ReadAddresses() {
  ReadItemOrWarn(L"anschrift", m_daten.anschrift);
  ReadItemOrWarn(L"rechnungsanschrift", m_daten.rechnungsAnschrift);
  ReadItemOrWarn(L"lieferanschrift", m_daten.lieferAnschrift);
  ReadItemOrWarn(L"itkontakte", m_daten.itKontakte);
  ReadItemOrWarn(L"gpzuordnungen", m_daten.relationen);
  // Versions 1 and 2 have no such list. For them SplitOffRechnungsEmpfaenger is called instead,
  // once the addresses and relations above are in place.
  if (m_version >= 3) ReadItemOrWarn(L"rechnungsempfaenger", m_daten.rechnungsEmpfaenger);
  else m_vorgang.SplitOffRechnungsEmpfaenger();
}

bool Y_VkVorgang::Exchanger::ReadRabatt() {
  // From version 5 on the discount settings are one item. Up to version 4 there is only the
  // schema, so the way of calculating is set to the standard below. In both cases a missing item
  // is a failure.
  if (m_version >= 5) return YRequiredClass(m_item, L"rabeinst") && ReadItem(L"rabeinst", m_daten.rabatt);
  m_daten.rabatt.SetRabattSchema({});  // what the item lacks is not to stay
  m_daten.rabatt.SetKdRabBerechnungsArt(Y_AtKdRabBerechnungsArt::QuendKundenRabatt());
  return YRequiredClass(m_item, L"rabattschema") && ReadItem(L"rabattschema", m_daten.rabatt.GetRabattSchema());
}

bool Y_VkVorgang::Exchanger::ReadTexts() {
  ReadItemOrWarn(L"notiz", m_daten.notiz);
  // Up to version 3 the folder is a plain text from which the directory is made; from version 4 on
  // it is an item of its own. An item with neither is accepted.
  if (Y_LStringW folder; m_version < 4 && YReadValue(m_item, L"projectdir", folder))
    m_daten.projektVerzeichnis = Y_ProjektVerzeichnisManager::CreateFromLegacy(Y_FileName(folder, true));
  if (m_version >= 4 && m_item.GetItem(L"projektverzeichnis"))
    ReadItem(L"projektverzeichnis", m_daten.projektVerzeichnis);
  m_daten.dateiAblage.FromExchangeItem(&m_item, m_info);
  if (m_version >= 2) ReadItemOrWarn(L"nachtragstextliste", m_daten.nachtragsTexte);
  else m_vorgang.InitNachtragsTextListe();
  ReadItemOrWarn(L"alternativentextliste", m_daten.alternativenTexte);
  // Cleared first, so that an item without a recommendation does not leave the former one
  // standing. Missing is allowed; present but unreadable makes the whole reading fail.
  m_daten.einsatzEmpfehlung.Reset();
  return !m_item.GetItem(L"einsatzempfehlung") || ReadItem(L"einsatzempfehlung", m_daten.einsatzEmpfehlung);
}

bool Y_VkVorgang::Exchanger::ReadBelege() {
  const Y_ExchangeItemSequence* const liste = m_item.GetItemSequence(L"belegliste");
  if (!liste) return YReportError(L"YAPPFW_ERR_MISSING_XITEM", {L"belegliste "});  // with that blank
  // Where documents are replaced, another process has read the item: only that reading can be stopped by the user.
  const bool erprobt = m_vorgang.GetCountBelege() > 0;
  // The count above has to be taken before the list is emptied. Afterwards it would be 0, and the
  // user could stop a replacement halfway.
  Y_VorgangRef1ToNBelege& belege = m_vorgang.BelegeForChange();
  belege.RemoveAll();
  for (const auto& element : *liste) {
    // Only for the progress text and the message about duplicates; it stays empty if the element
    // is not a class.
    Y_LStringW nummer;
    if (const Y_ExchangeItemClass* const item = element->GetExchangeItemClass())
      YReadValue(*item, L"belegnummer", nummer);
    // Counts from the document now being read, so three documents give 1, 2, 3 of 3.
    if (!erprobt && !HandleExportProgressBeleg(m_info, nummer, belege.Anzahl() + 1, liste->GetCount())) return false;
    std::unique_ptr<IBeleg> beleg = Y_BelegFactory::CreateBelegFromExchangeContainer(&m_vorgang, element.get(), m_info);
    if (!beleg || !beleg->FromExchangeItem(element.get(), m_info)) return false;
    // Two documents with one kid could not be told apart by any lookup, so the second makes the
    // reading fail.
    if (belege.pFindKey(beleg->GetKid())) return YReportError(L"YSTORE_ERR_EXISTS", {nummer});
    // The list takes ownership only now. A document that fails before this is released with its
    // pointer and never becomes visible to those behind it.
    belege.AddTail(std::move(beleg));
  }
  // Once after the last document is enough, since the flags are worked out from the whole list.
  return m_vorgang.AktualisiereVorgangStatus();
}
