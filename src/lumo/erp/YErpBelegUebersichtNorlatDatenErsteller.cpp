/*
 * Exports an overview of one order or offer: title, formats, table definitions, head values and
 * free fields, then one row for each entry that the base class's walk delivers. DoWork calls Init
 * first, as the later steps need m_beleg and the picture settings. GetPositionen() describes the
 * columns once and serves both the table definition and the filling of the rows, so the two agree.
 * WriteEntry adds the text and picture cells that this table leaves open.
 */
#include "lumo/erp/YErpBelegUebersichtNorlatDatenErsteller.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/process/YIntakt.h"
#include "lumo/services/YLumoFreieFelderManager.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YDatenExportHelper.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YErpDatenExport.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
// Holds references, so it is valid only while the entry and its price object live; WriteEntry
// makes one just for the call of Fill.
struct Posten {
  const IPosTabEntry& entry;
  const Y_PosTabEntryPreis& preis;
  const Y_KonstruktionsEntry* konstruktion;  // null for another kind
};
using P = const Posten&;

// Takes the getter as a member pointer so that two columns share one function. Entries that are
// not positions, such as accessories, get an empty text.
auto Nummer(const Y_PosNummer& (IPositionEntry::*nummer)() const) {
  return [=](P p) { return p.entry.IsPosition() ? (YPositionVon(p.entry)->*nummer)().ToString() : Y_LStringW(); };
}

Y_LStringW GetBaunummern(P p) {
  if (!p.konstruktion || !p.konstruktion->ContainsBaunummern()) return {};
  return p.konstruktion->GetBaunummernAsString(IRTFStream::GetNewLineText());
}

Y_LStringW GetEinheit(P p) {
  const IEinheit* const einheit = p.entry.GetMenge().GetEinheit();
  return YGetKurzBez(einheit).GetValue();
}

// A measure of a window. What its name stands for is known to the technical module that gives it.
Y_ErpTabelle<Posten>::Spalte BerModus(const Y_LStringW& name, const Y_ID& einheit) {
  // The lambda captures name and einheit by value because it stays in the static table after this
  // function has returned.
  return {name, [=](P p) {
            const auto heisstSo = [&](const Y_TechnikBerModus& modus) {
              return name.CompareNoCase(modus.GetName()) == 0;
            };
            const auto* const modus =
                p.konstruktion ? p.entry.GetArtikelMenge().GetTechnikBerModi().pFind(heisstSo, true) : nullptr;
            // A missing measure gives 0 in the column's unit, as does an entry that is not a
            // Y_KonstruktionsEntry: 0 metres for b1, 0 kilograms for b45.
            return modus ? modus->GetMenge() : Y_Menge(0, einheit);
          }};
}

const Y_ErpTabelle<Posten>& GetPositionen() {
  // Built on the first call and then kept. skizze and lumo_langbez have no function here, because
  // WriteEntry fills them. lumo_gesamtpreis multiplies the article's price by the pieces in the
  // document, so 3 pieces at 200 give 600.
  static const Y_ErpTabelle<Posten> tabelle(
      L"excel_table_positionen", 1,
      {
          {L"typ", 25, [](P p) { return p.entry.ClassName(); }},
          {L"lumo_posnr", 10, Nummer(&IPositionEntry::GetPosNbr)},
          {L"lumo_lvnr", 10, Nummer(&IPositionEntry::GetPosNbrArchitekt)},
          {L"baunummern", 25, GetBaunummern},
          {L"kurzbezeichnung", 25, [](P p) { return p.entry.GetKurzBez(); }},
          {L"skizze", 25},
          {L"anzahl", [](P p) { return YStueckImBeleg(&p.entry); }},
          {L"menge", [](P p) { return p.entry.GetMenge(); }},
          {L"lumo_einheit", 10, GetEinheit},
          BerModus(L"b1", Y_EinheitId::Meter),
          BerModus(L"b2", Y_EinheitId::Meter),
          BerModus(L"b3", Y_EinheitId::Meter),
          BerModus(L"b4", Y_EinheitId::Meter),
          BerModus(L"b45", Y_EinheitId::Kilogramm),
          {L"lumo_artikelpreis", [](P p) { return p.preis.GetEpAnteilArtikel(); }},
          {L"lumo_gesamtpreis", [](P p) { return p.preis.GetEpAnteilArtikel() * YStueckImBeleg(&p.entry); }},
          {L"lumo_langbez", 250},
      });
  return tabelle;
}
}  // namespace

bool Y_ErpBelegUebersichtNorlatDatenErsteller::DoWork(IBeleg* beleg) {
  if (!beleg) return YFail(GetError(), L"LUMO_ERR_REF_POSDATEN_NULL_KEY");
  if (!Init(beleg)) return false;
  // Each step runs even if an earlier one failed, and alle remembers the failure. VisitPosTab
  // stands left of && so that the rows are still written when alle is already false.
  const bool ok = YExport(*beleg, GetError(), [&] {
    bool alle = WriteTitleToExchangeItem();
    alle &= WriteFormatInfoToExchangeItem(beleg, GetZiel());
    alle &= WriteTableDefsToExchangeItem();
    alle &= WriteBelegDataToExchangeItem(beleg);
    alle &= WriteFreieFelderToExchangeItem(beleg);
    return VisitPosTab(beleg->GetPositionsDaten()) && alle;
  });
  // The data is logged after a failed export too, with what the target holds by then; only a null
  // document or a failed Init skips it.
  Y_YappfwModulHelper::LogXMLData(L"ErpBelegUebersichtNorlatDaten", L"LOG_ERPBELEGUEBERSICHTNORLATDATEN", GetZiel());
  return ok;
}

bool Y_ErpBelegUebersichtNorlatDatenErsteller::Init(IBeleg* beleg) {
  if (!beleg) return false;
  m_beleg = beleg;
  m_bilder.SetExportKind(Y_AtPictureExportKind::All());
  m_bilder.SetExportFormat(Y_AtPictureExportFormat::Datei());
  m_bilder.SetDestDir(Y_FileName(YGetSettings().GetSystemSetting().GetExportDir() + L"Images", true));
  if (beleg->IsAuftrag() || beleg->IsHauptAuftrag() || beleg->IsAngebot()) return true;
  return YFail(GetError(), L"WORKFLOWFAULT_ACTION_NOT_SUPPORTET", {beleg->GetBelegArt().GetT()});
}

bool Y_ErpBelegUebersichtNorlatDatenErsteller::WriteTableDefsToExchangeItem() {
  Y_DataContainerDefList defs;
  Y_ErpDatenExportHelper::AddAllgemeinTableDef(defs);
  Y_ErpDatenExportHelper::AddFreieFeldTableDef(defs);
  defs.AddTail(GetPositionen().GetDef());
  return WriteTabellen(defs);
}

bool Y_ErpBelegUebersichtNorlatDatenErsteller::WriteBelegDataToExchangeItem(const IBeleg* beleg) {
  static constexpr Y_LStringW keys[] = {L"VORGANGSNUMMER",  L"VORGANGSBEZEICHNUNG", L"BELEGART",
                                        L"BELEGNUMMER",     L"BELEGBEZEICHNUNG",    L"BELEGDATUM",
                                        L"WAEHRUNGISOCODE", L"LUMO_BEARBEITER",     L"KUNDENNUMMER"};
  // GetAllgemeineWerte dereferences the process, so it is checked here.
  return beleg && beleg->GetVorgang() && WriteWerte(s_allgemein, GetAllgemeineWerte(*beleg, keys));
}

bool Y_ErpBelegUebersichtNorlatDatenErsteller::WriteFreieFelderToExchangeItem(const IBeleg* beleg) {
  Y_FreieBoFelder felder;
  return beleg &&
         Y_LumoServiceCallProcessor::GetFreieFeldDatenZumBeleg(m_workSpace, beleg->GetKid(), felder, GetError()) &&
         WriteFreieFelder(felder, YGetLumoFreieFelderManager().GetFreieFeldDefBelegConstIterator());
}

// ---- Entries

bool Y_ErpBelegUebersichtNorlatDatenErsteller::WriteEntry(IPosTabEntry& entry, Kinds kind) {
  const auto preis = CreatePreis(entry, Y_PosTabEntryPreis::Default());
  Item* const zeile = preis ? NeueZeile(GetPositionen().GetName()) : nullptr;
  if (!zeile) return false;
  // The static cast is valid only because kind is compared first.
  const auto* const konstruktion = kind == KonstruktionsEntry ? static_cast<Y_KonstruktionsEntry*>(&entry) : nullptr;
  bool ok = GetPositionen().Fill(zeile, {entry, *preis, konstruktion});
  ok &= WritePosTextToExchangeItem(entry, *zeile);
  // Either branch adds the cell skizze: the name of a picture file, or an empty text for other
  // kinds and for an entry without a picture.
  ok &= konstruktion && !entry.GetPicture().IsEmpty() ? WritePictureToExchangeItem(entry, *zeile)
                                                      : zeile->AddItem(L"skizze", Y_LStringW());
  return ok;
}

bool Y_ErpBelegUebersichtNorlatDatenErsteller::WritePosTextToExchangeItem(const IPosTabEntry& entry, Item& zeile) {
  const Y_MultiLanguageRTFText& texte = entry.GetMultiLanguageLangText();
  const Y_LStringW sprache = entry.GetIsoSprachCode(s_ansicht);
  Y_LStringW text;
  // A text that is missing in the entry's language is not an error and gives an empty cell. A
  // failed conversion returns before the cell is added.
  if (texte.IsLanguageAvailable(sprache) &&
      !Y_YappfwModulHelper::ConvertRTFToString(texte, sprache, IRTFStream::GetNewLineText(), {}, text, GetError()))
    return false;
  return zeile.AddItem(L"lumo_langbez", text);
}

bool Y_ErpBelegUebersichtNorlatDatenErsteller::WritePictureToExchangeItem(const IPosTabEntry& entry, Item& zeile) {
  // A new id for each picture keeps the files of one run from overwriting each other. The name
  // enters the row before the picture is exported, so the row still names the file after a
  // failure. bild serves only that call and is dropped on return.
  const Y_LStringW name = Y_KidFactory::GetNewKid().ToString() + L".jpg";
  zeile.AddItem(L"skizze", name);
  Item bild(L"picdata");
  return Y_DatenExportHelper::PictureToExchangeItem(
      entry.GetPicture(), Y_FileName(m_bilder.GetDestDir().GetFileName() + name), m_bilder, bild, GetError());
}
