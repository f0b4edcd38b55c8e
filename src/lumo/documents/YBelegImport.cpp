// Single parts of another document, read from its exchange item. A part that cannot be read changes nothing; an address
// comes without its contacts then.
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAbzTabEntryFactory.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YBeleg.h"
#include "lumo/documents/YBelegArten.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/process/YIntakt.h"
#include "lumo/settlement/YPosTabGpPreisAktualisierer.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/takeover/YPartnerPreise.h"
#include "lumo/totals/YSumTabGpPreisAktualisierer.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YGebuchteZeile.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlung.h"
#include "lumo/transfer/YImportValidationContext.h"
#include "platform/appfw/YRTFTextHelper.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YKidFactory.h"

namespace {
using Item = const Y_ExchangeItem*;
using Info = Y_ExchangeContainerInfo*;

// Reads into a fresh object and moves it over the target only on success. What the item does not
// mention therefore comes from the default of Part and not from the old target. A null item is a
// failure.
template <class Part>
bool Import(Item item, Info info, Part& target) {
  Part part;
  if (!item || !part.FromExchangeItem(item, info)) return false;
  target = std::move(part);
  return true;
}

bool ImportText(Item item, Info info, Y_MultiLanguageRTFText& target) {
  Y_MultiLanguageRTFText text;
  if (!Import(item, info, text)) return false;
  // The present text is passed along with the new one, and the result of both becomes the target.
  // Other parts are simply replaced.
  target = Y_RTFTextHelper::GetReplacement(std::move(text), target);
  return true;
}

// The lines that a user can enter as discounts or surcharges and that may be carried over. Other
// lines of the sum table are passed over without a message.
bool IsImportierbar(const Y_ExchangeItem& zeile) {
  return zeile.Equals(L"Y_KundenRabattEntry") || zeile.Equals(L"Y_WarenGruppenRabattEntry") ||
         zeile.Equals(L"Y_LieferartEntry") || zeile.Equals(L"Y_ZuAbschlagEntry") ||
         zeile.Equals(L"Y_ZuAbschlagNachMwstEntry");
}

// The amounts in a file are in the currencies of its document, at the rates that they had. True: the customer's have to
// be converted anew. The company's cannot be, and the user hears of it.
bool HasAnderenKurs(const Y_ExchangeItemClass& beleg, Info info, const IBeleg& ziel) {
  Y_Waehrung mandant, gp;
  const Y_Waehrung& eigene = ziel.GetMandantenWaehrung();
  // Hints only if the company's currency could be read and differs. A file that does not name it
  // causes no hint.
  if (Import(beleg.GetItem(L"mandantenwaehrung"), info, mandant) && !YIsSameMoney(&mandant, &eigene))
    YGetActiveErrorHandler().HandleHint(L"ERF_ERR_WAEHRUNG_MISMATCH", {eigene.GetIsoCode(), mandant.GetIsoCode()});
  const Item gegeben = beleg.GetItem(L"gpwaehrung");
  // No customer currency in the file means no conversion. One that is there but cannot be read
  // counts as different, so the amounts are converted rather than taken over unchecked.
  return gegeben && !(Import(gegeben, info, gp) && gp.IsEqualTo(ziel.GetGpWaehrung()));
}

bool IsEinkauf(const Y_ExchangeItemClass& beleg) {
  Y_AtVKBelegArt art;
  // Both must hold: the file's document is an outgoing one, and its kind uses the order mode in
  // its position table. A missing kind gives false.
  return YReadValue(beleg, L"belegart", art) && art.IsValidOutTransferBeleg() &&
         (Y_BelegArtInfo::Get(art).posTabModes & Y_PosTab::BestellMode);
}

// What a partner has sent gets the own prices, or between branches the own costs.
bool BepreiseGesendete(IPosTabEntry& position, const Y_ExchangeItemClass& beleg, const IBeleg& ziel,
                       Y_PartnerPreise& preise) {
  Y_AtVKBelegArt art;
  // True means that nothing has to be done: the kind is unknown, the file is not from a partner,
  // or the target itself is an incoming document and keeps the partner's prices.
  if (!YReadValue(beleg, L"belegart", art) || !art.IsValidInTransferBeleg() || ziel.GetInTransferBeleg()) return true;
  if (!art.IstEingehenderAustauschBeleg()) return preise.ErsetzeGefragte(position, ziel);
  // Stays false if the file says nothing about converted positions, hence the unchecked read.
  bool umgewandelt = false;
  YReadValue(beleg, L"withconvertedpos", umgewandelt);
  return preise.BepreiseAusgetauschte(position, umgewandelt,
                                      ziel.GetPositionsDaten()->IsStaticModeSet(Y_PosTab::BestellMode));
}

// Each discount counts only under its own kind of calculation. A document without discounts takes the file's kind with
// them, as in a takeover. One that has some keeps its own: what counted there does not here, which the user hears, and
// what did not count there stays away.
struct RabattWahl {
  Y_AtKdRabBerechnungsArt art;
  Y_LStringW ohne = {};  // the lines that are not read
};

RabattWahl ChooseRabatte(const Y_ExchangeItemClass& beleg, const Y_ExchangeItemSequence& zeilen, Info info,
                         const IBeleg& ziel) {
  const Y_AtKdRabBerechnungsArt eigene = ziel.GetRabattEinstellungen().GetKdRabBerechnungsArt();
  Y_RabattEinstellungen dort;
  // Same kind of calculation, or none that can be read: the own one stays and no line is left out.
  if (!Import(beleg.GetItem(L"rabeinst"), info, dort) || dort.GetKdRabBerechnungsArt() == eigene) return {eigene};
  const Y_AtKdRabBerechnungsArt dortige = dort.GetKdRabBerechnungsArt();
  const Y_LStringW kunde(L"Y_KundenRabattEntry"), warenGruppe(L"Y_WarenGruppenRabattEntry");
  const auto enthaelt = [&](const Y_LStringW& rabatt) {
    return std::ranges::any_of(zeilen, [&](const auto& zeile) { return zeile->Equals(rabatt); });
  };
  const Y_SumTab& summen = *ziel.GetSummenDaten();
  // Without discounts here, changing the kind cannot alter an existing sum. It is still changed
  // only if the file brings discount lines, since otherwise there is nothing that needs it.
  if (!summen.ContainsKundenRabatte() && !summen.ContainsWarenGruppenRabatte())
    return {enthaelt(kunde) || enthaelt(warenGruppe) ? dortige : eigene};
  // Names the sort of line that counts under a kind of calculation. Without calculation neither
  // sort counts.
  const auto getZaehlende = [&](const Y_AtKdRabBerechnungsArt& art) {
    return art.IsOhneBerechnung() ? Y_LStringW() : art.IsQuendKundenRabatt() ? kunde : warenGruppe;
  };
  if (enthaelt(getZaehlende(dortige)))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ENTRY_NOT_SUPPORTED_BY_BELEG", {getZaehlende(dortige)});
  // Say the file calculates by customer discount and this document by goods group. The file's
  // goods group lines had no effect there but would have one here, so they are left out. Its
  // customer discounts are read, though they do not count here, and the hint above says so.
  return {eigene, getZaehlende(eigene)};
}

Y_ID GetUngewaehltenMwstKey2(const Y_ExchangeItemClass& beleg, Info info) {
  Y_MwstSettings mwst;
  // If the tax schema cannot be read, an empty id is returned for the callers to compare with.
  return Import(beleg.GetItem(L"mehrwertsteuerschema"), info, mwst) ? Y_BelegManager::GetUngewaehltenMwstKey2(mwst)
                                                                    : Y_ID();
}

// The line that makes a sum round there does so here too, unless the user has made this one round already.
void KeepRundung(Y_SumTab& summen, const Y_ExchangeItemSequence& zeilen, Item gelesene, const Y_ID& eigene) {
  const auto dort =
      std::ranges::find_if(zeilen, [](const auto& zeile) { return zeile->Equals(L"Y_BruttoSummenEntry"); });
  Y_BruttoSummenEntry* const brutto = summen.FindBruttoSummenEntry();
  const auto *const gerundete = dort == zeilen.end() ? nullptr : YItemClass(dort->get()), *zeile = YItemClass(gelesene);
  Y_ID kid, ausgleich;
  // The rounded sum in the file refers to its balancing line by id. Only if the line just read has
  // that id is it the right one: refzuschlagentry 7 needs summenid 7. A reference that is already
  // set here shows that this document is rounded, and it is not touched.
  if (!brutto || brutto->GetRefZuAbschlagEntry() || !gerundete || !zeile || !YReadValue(*zeile, L"summenid", kid) ||
      !YReadValue(*gerundete, L"refzuschlagentry", ausgleich) || kid != ausgleich)
    return;
  // Company and customer are rounded separately, so one view can have an amount while the other
  // gets an empty one. The reference is set to the id of the new line, as the file's id belongs to
  // the other document.
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Y_Currency betrag;
    const bool istRund = YReadValue(*gerundete, YKey(ansicht, L"rundungsbetrag"), betrag);
    brutto->SetGerundet(ansicht, istRund ? X_Currency(betrag) : X_Currency(), eigene);
  }
}
}  // namespace

// The shared first step of the imports. The two texts serve only the message. A null or plain item
// is reported here, so callers just return false.
const Y_ExchangeItemClass* Y_Beleg::GetImportItem(Item item, const Y_LStringW& was, const Y_LStringW& operation) {
  if (const Y_ExchangeItemClass* beleg = YItemClass(item)) return beleg;
  Y_Error error;
  error.AddTailDetailError(L"missing exchange item class while importing " + was);
  error.AddTailDetailError(operation);
  YReportError(error);
  return nullptr;
}

bool Y_Beleg::GetPositionsImportValidationContext(Y_PositionsImportValidationContext& context) const {
  context.MandantenIsoSprachCode = GetMandantenIsoSprachCode();
  context.GpIsoSprachCode = GetGpIsoSprachCode();
  context.MandantenWaehrung = m_mandantenWaehrung;
  context.GpWaehrung = m_gpWaehrung;
  return true;
}

bool Y_Beleg::ImportiereAnschriftAusXML(Item item, Info info) {
  // The address is taken over before the contacts are looked at. False therefore does not prove
  // that nothing has changed.
  const auto* beleg = GetImportItem(item, L"a adress from xml", L"Y_Beleg::ImportiereAnschriftAusXML");
  return beleg && Import(YRequiredClass(*beleg, L"anschrift"), info, m_anschrift) &&
         Import(YRequiredSequence(*beleg, L"itkontakte"), info, m_itKontakte);
}

bool Y_Beleg::ImportiereVortextAusXML(Item item, Info info) {
  const auto* beleg = GetImportItem(item, L"a pre text from xml", L"Y_Beleg::ImportiereVortextAusXML");
  return beleg && ImportText(YRequiredSequence(*beleg, L"belegvortext"), info, m_vortext);
}

bool Y_Beleg::ImportiereNachtextAusXML(Item item, Info info) {
  const auto* beleg = GetImportItem(item, L"a post text from xml", L"Y_Beleg::ImportiereNachtextAusXML");
  return beleg && ImportText(YRequiredSequence(*beleg, L"belegnachtext"), info, m_nachtext);
}

bool Y_Beleg::ImportiereNotizAusXML(Item item, Info info) {
  const auto* beleg = GetImportItem(item, L"a notice from xml", L"Y_Beleg::ImportiereNotizAusXML");
  return beleg && Import(YRequiredClass(*beleg, L"belegnotiz"), info, m_notiz);
}

bool Y_Beleg::ImportiereEinsatzEmpfehlungAusXML(Item item, Info info) {
  const auto* beleg = GetImportItem(item, L"requirements from xml", L"Y_Beleg::ImportiereEinsatzEmpfehlungAusXML");
  if (!beleg) return false;
  Y_EinsatzEmpfehlung empfehlung(true);
  // Starts with the present value, so a file without this element leaves it unchanged. Both parts
  // are read before either is set, so a reading error in the second does not leave the first one
  // changed.
  Y_Menge waermeschutz = m_waermeschutz;
  return YReadObject(*beleg, L"einsatzempfehlung", empfehlung, info, Y_IfMissing::Skip) &&
         YReadObject(*beleg, L"waermeschutz", waermeschutz, info, Y_IfMissing::Skip) &&
         SetEinsatzEmpfehlungsDaten(empfehlung) && SetWaermeschutzEmpfehlungsDaten(waermeschutz);
}

bool Y_Beleg::ImportiereEinstellungenAusXML(Item item, Info info) {
  const auto* beleg = GetImportItem(item, L"settings from xml", L"Y_Beleg::ImportiereEinstellungenAusXML");
  if (!beleg) return false;
  const Item einstellungen = beleg->GetItem(L"belegeinstellungen");
  if (!einstellungen) return YReportError(L"YAPPFW_ERR_MISSING_XITEM", {L"belegeinstellungen"});
  // Reading goes into a copy, and the present settings stay whole until reading and duplicating
  // have both succeeded.
  const auto neue = GetEinstellungsDaten()->CreateCopy(this);
  if (!neue->FromExchangeItem(einstellungen, info))
    return YReportError(L"STD_ERROR", {L"belegeinstellungen - fromexachngeitem failed"});
  if (!neue->DuplicateTechnikSaetze()) return false;  // the file names the records of its document
  *GetEinstellungsDaten() = std::move(*neue);         // in place: a host may hold them
  return true;
}

bool Y_Beleg::ImportiereZahlungsBedAusXML(Item item, Info info) {
  // Kinds that take no payment terms answer with success, so that an import of several parts does
  // not fail because of them.
  if (m_art.Has(Y_BelegEigenart::OhneZahlungsImport)) return true;
  const auto* beleg = GetImportItem(item, L"a payment practice from xml", L"Y_Beleg::ImportiereZahlungsBedAusXML");
  const auto* bedingungen = beleg ? YRequiredClass(*beleg, L"zahlungsbedingungen") : nullptr;
  Y_LStringW className;
  // The class name decides which subclass is created, so it has to be known before the terms
  // themselves are read.
  if (!bedingungen || !YReadRequired(*bedingungen, L"classname", className)) return false;

  auto zahlung = Y_Zahlung::CreateZahlungByClassName(className, this);
  if (zahlung && zahlung->FromExchangeItem(bedingungen, info)) return RenewZahlung(std::move(zahlung));
  Y_Error grund;
  // Tells the two failures apart: the object was created but not readable, or the class name was
  // unknown.
  grund.AddTailError(zahlung ? L"FromExchangeItem failed: " + className : L"Can't create Zahlung: " + className);
  return YReportError(L"ERF_ERR_ZAHLUNG_IMPORT_FAILED", {}, grund);
}

bool Y_Beleg::ImportiereZuAbschlagAusXML(Item item, Info info) {
  if (m_art.Has(Y_BelegEigenart::OhneZuAbschlagImport)) return true;
  const auto* beleg = GetImportItem(item, L"a bonus/discount from xml", L"Y_Beleg::ImportiereZuAbschlagAusXML");
  const auto* zeilen = beleg ? YRequiredSequence(*beleg, L"summen.summenliste") : nullptr;
  if (!zeilen) return false;

  // Lines are added to a copy, which replaces the table only if not one of them has failed.
  auto summen = GetSummenDaten()->CreateCopy(this);
  const bool andererKurs = HasAnderenKurs(*beleg, info, *this);
  const Y_ID keinZweiter = GetUngewaehltenMwstKey2(*beleg, info);
  const auto liesZeile = [&](ISumTabEntry& zeile, Item element) {
    if (!zeile.FromExchangeItem(element, info)) return false;
    // The file writes its schema's unselected second tax key where no second tax was chosen. It is
    // turned into the id for no entry here, so that it does not pass for a chosen tax.
    if (auto* const gebucht = dynamic_cast<Y_GebuchteZeile*>(&zeile); gebucht && gebucht->GetMwst2Id() == keinZweiter)
      gebucht->SetMwst2(Y_KidFactory::GetKidKeinenEintrag());
    return true;
  };
  // The discount settings are not part of the copied table. They are changed before the lines are
  // read and so have to be put back by hand if a line fails.
  const Y_AtKdRabBerechnungsArt vorher = m_rabatt.GetKdRabBerechnungsArt();
  const RabattWahl rabatte = ChooseRabatte(*beleg, *zeilen, info, *this);
  m_rabatt.SetKdRabBerechnungsArt(rabatte.art);
  Y_SumTabGpPreisAktualisierer preise(nullptr);
  Y_Error gruende;
  // A failed line does not end the loop, so the user gets the reasons for all the lines together.
  for (const auto& element : *zeilen) {
    if (!IsImportierbar(*element) || element->Equals(rabatte.ohne)) continue;
    auto zeile = Y_SumTabEntryFactory::CreateEntryByClassName(summen.get(), element->GetName());
    // Remembered now, as the line is moved into the table below and can no longer be asked when
    // KeepRundung needs its id.
    const Y_ID kid = zeile ? zeile->GetKid() : Y_ID();
    if (!zeile) gruende.AddTailError(L"Can't create SumTab-Entry: " + element->GetName());
    else if (!liesZeile(*zeile, element.get()) || (andererKurs && !zeile->Visit(preise)) ||
             !summen->AppendEntry(std::move(zeile)))
      gruende.AddTailError(L"FromExchangeItem failed: " + element->GetName());
    else KeepRundung(*summen, *zeilen, element.get(), kid);
  }
  // One reason is enough to drop the copy and return to the former kind of calculation. The
  // document then has its old sums.
  if (gruende.IsEmpty()) return RenewSummen(std::move(summen));
  m_rabatt.SetKdRabBerechnungsArt(vorher);
  return YReportError(L"ERF_ERR_SUM_IMPORT_FAILED", {}, gruende);
}

bool Y_Beleg::ImportierePositionenAusXML(Item item, Info info) {
  const auto* beleg = GetImportItem(item, L"positions from xml", L"Y_Beleg::ImportierePositionenAusXML");
  // Checks for the list inside before the whole element is read below, so a file without positions
  // is reported before any table is cloned.
  if (!beleg || !YRequiredSequence(*beleg, L"positionen.positionsliste")) return false;
  // In a table of their own, so that those which sum others find them when all are copied.
  const auto gelesen = GetPositionsDaten()->Clone();
  Y_PositionsListe positionen;
  const bool istGelesen = ImportGesammelt([&] {
    Y_PosTabGpPreisAktualisierer preise;
    if (IsEinkauf(*beleg))
      gelesen->SetStaticMode(Y_PosTab::BestellMode);  // the copies are priced by where they come from
    if (!gelesen->FromExchangeItem(beleg->GetItem(L"positionen"), info)) return false;
    const Y_ID keinZweiter = GetUngewaehltenMwstKey2(*beleg, info);
    Y_LumoVisitorHelper::ForEachEntry(*gelesen, [&](IPosTabEntry& entry) {
      // As with the sum lines, the file's unselected second tax key becomes the id for no entry.
      if (entry.GetIdMwst2Key() == keinZweiter) entry.GetDaten().m_mwst2Key = Y_KidFactory::GetKidKeinenEintrag();
      return true;
    });
    // The comparison of currencies belongs inside the gathering, so that its hint is passed on
    // with the others. The customer's prices are recalculated only if it returns true, and a
    // failure there fails the import.
    return (!HasAnderenKurs(*beleg, info, *this) || preise.DoWork(gelesen.get()) || YReportError(preise.GetError()));
  });
  if (!istGelesen) return false;
  const bool mitAlternativen = GetPositionsDaten()->SupportsAlternativen();
  Y_PartnerPreise preise;
  // The list takes pointers to positions of gelesen, so that table has to live until
  // KopierePositionen is done. Positions of a class that is not supported here are not priced but
  // still go into the list.
  for (IPositionEntry* position : *gelesen) {
    if (Supports(position->ClassName()) && !BepreiseGesendete(*position, *beleg, *this, preise)) return false;
    positionen.AddTail(position);
    // Where alternatives are not supported, an alternative or on-demand position becomes a normal
    // one, and the user is told so.
    if (!mitAlternativen && (position->IsAlternativ() || position->IsBedarf()))
      Y_PosUebAuftraege::ReportVerkauft(*position);
  }
  Y_LumoCopySettings settings;
  settings.SetKeepAlternativ(true);
  return KopierePositionen(positionen, settings);
}

bool Y_AbschlagsZahlung::ImportierePositionenAusXML(Item item, Info info) {
  const auto* beleg =
      GetImportItem(item, L"positions from xml for a part payment", L"Y_AbschlagsZahlung::ImportierePositionenAusXML");
  const auto* zeilen = beleg ? YRequiredSequence(*beleg, L"abschlaege.abschlagsliste") : nullptr;
  // Besides the lines in the file, a table is needed here to copy and extend.
  if (!zeilen || !m_abzTab) return false;
  auto abzTab = GetAbschlagsZahlungsDaten()->CreateCopy(this);
  const bool importiert = ImportGesammelt([&] {
    const bool andererKurs = HasAnderenKurs(*beleg, info, *this);
    // Lives until the end of the lambda, so the changes of the whole loop are held together and
    // closed before the table is handed over.
    const Y_AbzTab::Sammelaenderung summenAmEnde(*abzTab);
    bool alle = true;
    for (const auto& element : *zeilen) {
      // A line of an unsupported kind gives a hint and does not fail the import. The others are
      // still read.
      if (!Supports(element->GetName())) {
        YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ENTRY_NOT_SUPPORTED_BY_BELEG", {YExcerpt(element->GetName())});
      } else if (auto zeile =
                     Y_AbzTabEntryFactory::CreateEntryFromExchangeContainer(abzTab.get(), element.get(), info)) {
        const bool gelesen = zeile->FromExchangeItem(element.get(), info);
        // The file's customer amounts were made at another rate, so they are recalculated before
        // the line enters the table.
        if (andererKurs) static_cast<Y_AbzTabEntry&>(*zeile).RecalcGpBetraege();
        // It has its four sums already, and those of its own order. What was billed before there is not deducted here.
        const bool vorhanden = abzTab->pFindKey(zeile->GetKid()) || zeile->IsVorgAbzTeilSummenEntry() ||
                               (zeile->IsAftTeilSummenEntry() && HasReferenzBeleg());
        zeile->SetState(std::make_unique<Y_PositionsStatus>(1));  // nobody has settled it yet
        // A line that is there already counts as success and is simply dropped. &= remembers a
        // failure but lets the loop go on, so the messages of later lines are gathered too.
        alle &= gelesen && (vorhanden || abzTab->AppendEntry(std::move(zeile)));
      }
    }
    return alle;
  });
  return importiert && SetAbschlagsZahlungsDaten(std::move(abzTab));
}

// Lets the caller add positions to a working copy. The copy replaces the table only if adding and
// updating both succeed, and otherwise it is discarded with its changes.
bool Y_Beleg::ExtendPositionen(const std::function<bool(Y_PosTab& posTab)>& ergaenze) {
  if (!YIsIntakt(*this)) return false;
  auto posTab = GetPositionsDaten()->CreateCopy(this);
  const bool ergaenzt = ImportGesammelt([&] {
    // The mode holds until this if statement ends, so additions do not each update the document.
    // AktualisiereAlles below runs after that and makes up for it once.
    if (const Y_PosTabModeScope einmalAmEnde(*posTab, Y_PosTab::OhneBelegUpdate); !ergaenze(*posTab)) return false;
    return posTab->AktualisiereAlles();
  });
  return ergaenzt && GetPositionsDaten()->TakeArbeitsKopie(std::move(posTab));
}

// Runs an import and gathers its messages, so that the user gets one error with the details
// instead of many. The caller has to keep its changes in copies, because nothing is undone here.
bool Y_Beleg::ImportGesammelt(const std::function<bool()>& importiere) {
  Y_Error meldungen;
  bool importiert;
  {
    // Redirects messages to meldungen until the block closes. It must end before the report below,
    // which would otherwise land in the same collection and not reach the outer handler.
    const Y_ErrorHandlerCookie cookie(meldungen);
    importiert = importiere();
  }
  if (!importiert) return YReportError(L"ERF_ERR_POS_IMPORT_FAILED", {}, meldungen);
  // The import succeeded, but hints such as a differing currency were gathered as well and are
  // passed on now.
  YGetActiveErrorHandler().HandleHints(meldungen);
  return true;
}
