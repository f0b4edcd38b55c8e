/*
 * Takes the technical data of an entry out of a technique module's answer and keeps evaluation,
 * price basis and times in step with them. The steps that take a Leser report failures through it
 * and return a bool, so that callers can chain them with && and stop at the first false. They
 * write to the inherited technique values and to the data behind m_teilEntry. The two meet in
 * m_auswertArt, which names the kind of evaluation that m_artikelPreis holds, so the price steps
 * change it only once the new evaluation stands. Y_TeilLeser reads parts of an exchange item
 * without a Leser.
 */
#include "lumo/entries/YTechnikTeil.h"

#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/production/YKonstruktionsEntryZeitenManager.h"
#include "lumo/settlement/YPosTabEntryPreisManager.h"
#include "lumo/settlement/YPosTabEntryVglKalkPreis.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/screen/YPicture.h"

namespace {
// Shared by the ReadTeil variants: the name Tec-Status becomes "Tec-Status - FromExchangeItem
// failed!".
Y_LStringW UnlesbarText(const Y_LStringW& name) { return name + L" - FromExchangeItem failed!"; }
}  // namespace

X_String Y_TechnikTeil::GetKeyPreisTab() const {
  const IAuswerteBasis* auswertung = m_teilEntry.GetArtikelPreis().GetAuswerteBasis();
  return auswertung ? auswertung->GetPreisTabKurzBez() : X_String();
}

X_String Y_TechnikTeil::GetPreisTabFormel() const {
  const IAuswerteBasis* auswertung = m_teilEntry.GetArtikelPreis().GetAuswerteBasis();
  return auswertung ? auswertung->GetPreisTabFormel() : X_String();
}

// Wraps the single error in a log, so that replacing the old errors and marking the entry dirty
// happen in one place, the overload below.
void Y_TechnikTeil::SetTechnikError(const Y_Error& error) {
  Y_ErrorLog log;
  log.AddError(error);
  SetTechnikError(log);
}

// The old errors must go before the new ones are added. The entry is marked dirty here, which
// ResetTechnikError on its own does not do.
void Y_TechnikTeil::SetTechnikError(const Y_ErrorLog& log) {
  ResetTechnikError();
  m_technikError.AddError(log);
  m_teilEntry.SetDirty(IPosTabEntry::CauseFehler);
}

Y_CompressedArchive Y_TechnikTeil::LeereDaten() {
  // Built once, on the first call; later calls return a copy of the same value.
  static const Y_CompressedArchive leer = [] {
    const Y_ArchiveRef archive = std::make_unique<Y_Archive>(1);
    archive->StoreBool(true);  // by which the modules know them as empty
    return Y_CompressedArchive(archive);
  }();
  return leer;
}

// ---- The module's own record

bool Y_TechnikTeil::ReadServiceStatus(const Y_ExchangeItemClass* antwort, Y_TechnikPosStatus& status, Y_Error& error) {
  // A null answer gives false and leaves error as the caller passed it. The key is checked first,
  // so that a missing part is told apart from one that cannot be read.
  if (!antwort || !Y_YappfwModulHelper::CheckXKeyPresence({L"technikposstatus"}, antwort, error)) return false;
  return ReadTeil(antwort->GetItem(L"technikposstatus"), status, L"Tec-Status", error);
}

// Reads straight into teil, while the protected template goes through a temporary. A caller that
// needs the old value after a failure has to keep it itself.
bool Y_TechnikTeil::ReadTeil(const Y_ExchangeItem* item, Y_Record& teil, const Y_LStringW& name, Y_Error& error) {
  return teil.FromExchangeItem(item) || YFail(error, L"STD_ERROR", {UnlesbarText(name)});
}

bool Y_TechnikTeil::DuplicateServiceSatz() {
  Y_Error error;
  // An entry that is not service-based has no such record to duplicate and counts as done; the
  // manager is called only for the others.
  const bool ok = !m_technikStatus.IsServiceBased() ||
                  Y_BelegManager::DuplicateServiceBasedEntry(Y_LumoHelper::GetDefaultWorkSpace(), &m_teilEntry, error);
  return YNamed(ok, error, &m_teilEntry) || YReportError(error);
}

void Y_TechnikTeil::SetAltenDatengeber(const Y_ID& datengeber) {
  // All three conditions must hold, so a Datengeber that the entry already has is not overwritten.
  if (m_technikStatus.IsServiceBased() && GetModulName() == L"quendroma" && !m_teilEntry.HasDatengeber())
    m_teilEntry.GetDaten().m_datengeber = datengeber;
}

// ---- Steps on the module's data

bool Y_TechnikTeil::ReadTeil(const Leser& leser, const Y_LStringW& key, const Y_LStringW& name,
                             const std::function<bool(const Y_ExchangeItem*)>& read) {
  // Keeps two failures apart: no item under the key, and an item that read refuses. The callback
  // therefore never gets a null item.
  const Y_ExchangeItem* item = leser.Data().GetItem(key);
  if (!item) return leser.Fail(L"YAPPFW_ERR_MISSING_XITEM", {key});
  return read(item) || leser.Fail(L"STD_ERROR", {UnlesbarText(name)});
}

bool Y_TechnikTeil::ReadDaten(const Leser& leser, const Y_LStringW& key, Y_CompressedArchive& daten) {
  // The container info may be null here, because Blob looks only at the item.
  const Y_ArchiveRef blob = Y_TeilLeser(leser.Data(), nullptr).Blob(key);
  if (!blob) return leser.Fail(L"YAPPFW_ERR_MISSING_XVALUE", {key});
  // Reached only with a blob in hand, so a missing value leaves the old data in place.
  daten.SetDataUncompressed(blob);
  return true;
}

bool Y_TechnikTeil::ReadKeys(const Leser& leser, const Y_LStringW& formName) {
  // The keys are taken over one after the other: if the form key fails, the module key is already
  // the new one, and the description is still the old one.
  if (!ReadTeil(leser, L"technikmodulkey", L"Technik-Key", &m_technicKey) ||
      !ReadTeil(leser, L"technikformkey", formName, &m_formKey))
    return false;
  // The result is not looked at, so an answer without a description does not fail the step.
  leser.Read(L"tteckey", m_tecDesc);
  return true;
}

bool Y_TechnikTeil::ReadMaterial(const Leser& leser, bool vorhanden) {
  if (!vorhanden) {
    m_materialListe.RemoveAll();
    return true;
  }
  // Without a sequence the check is skipped, and the ReadTeil call at the end reports what is
  // missing or unreadable.
  if (const Y_ExchangeItemSequence* const liste = leser.Data().GetItemSequence(L"materialliste")) {
    // Shared by all materials and tested once after the loop. With three materials, the second
    // lacking its preis, the third is still looked at; then the step returns false and
    // m_materialListe stays as it was.
    Y_Error fehlt;
    for (const auto& element : *liste) {  // without them it would cost nothing
      const Y_ExchangeItemClass* const material = YItemClass(element.get());
      // Both values are thrown away; the loop only finds out whether they can be read. The list
      // itself is filled by ReadTeil below.
      double menge = 0;
      Y_Currency preis;
      if (!material) continue;  // which the list refuses
      YReadRequired(*material, L"menge", menge, &fehlt);
      YReadRequired(*material, L"preis", preis, &fehlt);
    }
    if (!leser.Check(fehlt.IsEmpty(), fehlt)) return false;
  }
  return ReadTeil(leser, L"materialliste", L"Y_MaterialListe", &m_materialListe);
}

bool Y_TechnikTeil::ReadLieferInfo(const Leser& leser, bool mitLieferTagen) {
  m_teilEntry.GetDaten().LieferInfoFromStammdaten(leser.Data(), mitLieferTagen);
  // The constant lets this step stand in the same && chains as those that can fail.
  return true;
}

bool Y_TechnikTeil::ReadSkizze(const Leser& leser) {
  const Y_ExchangeItem* item = leser.Data().GetItem(L"picture");
  // Read into a holder of its own first, so that a sketch that cannot be read leaves the entry's
  // picture alone.
  Y_PictureHolder skizze, &bild = m_teilEntry.GetDaten().m_picture;
  // The sketch is optional: without one the entry keeps its picture, and the step succeeds.
  if (!item) return true;
  if (!skizze.FromExchangeItem(item)) return leser.Fail(L"STD_ERROR", {L"Y_PictureHolder::FromExchangeItem failed"});
  // Must be worked out before the archive is changed below, since it asks for the state that the
  // picture had until now. It is true only for a picture that is there but not embedded, that is,
  // one referred to.
  const bool verweisBleibt = !bild.IsEmpty() && !bild.IsEmbeddedPictureActive();
  bild.ChangeEmbeddedPictureArchive(skizze.GetEmbeddedPictureArchive());
  // An empty or embedded picture gives way to the sketch, named after the entry's Kid. With a
  // reference the sketch is stored but not activated.
  if (!verweisBleibt) bild.ChangeEmbeddedPictureNameAndActivate(m_teilEntry.GetKid().ToString());
  return true;
}

bool Y_TechnikTeil::ReadGewicht(const Leser& leser) const {
  return leser.Gewicht(&Y_ArtikelGewicht::InitByTechnikData);
}

bool Y_TechnikTeil::ReadVermassung(const Leser& leser) const {
  return leser.Menge(
      [&](Y_ArtikelMenge& menge, Y_Error& error) { return menge.UpdateVermassungsDaten(&leser.Data(), error); });
}

// ---- The price

auto Y_TechnikTeil::AlsPreise(const X_Bool& neu) -> AT_Preise {
  // Three outcomes from a nullable flag: null leaves the price alone, true renews it, false keeps
  // the sales price while the rest is brought up to date.
  return neu.IsNull() ? AT_Preise::Unberuehrt : neu.GetValue() ? AT_Preise::Neu : AT_Preise::VkPreisBleibt;
}

bool Y_TechnikTeil::UnterPreisKonstanz(AT_Preise preise, const std::function<bool()>& step) const {
  Y_ArtikelPreis& preis = m_teilEntry.GetDaten().m_artikelPreis;
  if (preise == AT_Preise::VkPreisBleibt) preis.EnablePreisKonstanz();
  const bool ok = step();
  // Runs after a failed step too. Returning early on a false ok would leave the constancy on for
  // whatever changes the price next.
  preis.DisablePreisKonstanz();
  return ok;
}

bool Y_TechnikTeil::RenewPreise(const Leser& leser, Y_AuswertenderPreisManager& manager, const Y_TechnikAuswertArt& art,
                                AT_Preise preise) {
  // Leaves before anything is read, so neither the evaluation nor the basis changes.
  if (preise == AT_Preise::Unberuehrt) return true;
  Y_PosTabEntryDaten& daten = m_teilEntry.GetDaten();
  // A copy, because the stored basis is still needed below to tell whether the kind of basis has
  // changed.
  Y_AtArtikelPreisBasis basis = daten.m_preisBasis;
  // Only Neu takes the module's basis. Otherwise basis equals the stored one, and the comparison
  // passed to RenewPreisBasis gives false. The result is not checked here, while InitPreise
  // insists on a basis.
  if (preise == AT_Preise::Neu) leser.ReadPreisBasis(basis);
  // Must be fixed before m_auswertArt is overwritten below, since RenewPreisBasis needs the answer
  // as well.
  const bool andereArt = art != m_auswertArt;
  // Takes the error out of the manager while checking, so that the second check does not find the
  // first one's error again.
  const auto gelungen = [&](bool ok) { return leser.Check(ok, std::exchange(manager.GetError(), {})); };
  return UnterPreisKonstanz(preise, [&] {
    // Another kind needs a new evaluation; the same kind is only updated from the module's data.
    const bool ausgewertet = gelungen(andereArt ? manager.CreateAuswerteBasis(daten.m_artikelPreis, &leser.Data())
                                                : manager.UpdateAuswerteBasis(daten.m_artikelPreis, &leser.Data()));
    if (ausgewertet) m_auswertArt = art;
    // Runs even if the evaluation failed, so that the stored basis can be read back from the
    // price; the failure is still returned at the end.
    if (!gelungen(manager.RenewPreisBasis(daten.m_artikelPreis, basis, andereArt, basis != daten.m_preisBasis,
                                          daten.m_artikelZeit)))
      return false;
    daten.m_preisBasis =
        daten.m_artikelPreis.GetPreisBasis()->GetAtPreisBasis();  // the old one, if it has no price now
    return ausgewertet;
  });
}

bool Y_TechnikTeil::SwitchToKalkulation(Y_AuswertenderPreisManager& manager) {
  Y_PosTabEntryDaten& daten = m_teilEntry.GetDaten();
  if (!manager.ChangeAuswertungToKalkulation(daten.m_artikelPreis, daten.m_artikelZeit))
    return YReportError(manager.GetError());
  // Set only after the manager has succeeded; otherwise the entry would name a kind of evaluation
  // that its price does not have.
  m_auswertArt = Y_TechnikAuswertArt::MatUndZeitenAuswertung();
  // Read back from the price instead of being assumed, so both places agree.
  daten.m_preisBasis = daten.m_artikelPreis.GetPreisBasis()->GetAtPreisBasis();
  return true;
}

std::unique_ptr<Y_PosTabEntryVglKalkPreis> Y_TechnikTeil::CreateVglKalkPreis(Y_AuswertenderPreisManager& manager,
                                                                             Y_LumoAnsicht ansicht) const {
  const Y_ArtikelPreis& preis = m_teilEntry.GetArtikelPreis();
  const bool eigene = m_auswertArt.IsMatUndZeitenAuswertung();
  // A stand-alone evaluation for entries evaluated in another way. The entry's own price is only
  // read, so the comparison leaves it unchanged.
  const auto ersatz = eigene ? nullptr : manager.CreateKalkAuswerteBasis();
  // For an entry with its own evaluation by materials and times ersatz is null on purpose, hence
  // the test of both.
  if (!eigene && !ersatz) {
    YReportError(L"ERF_ERR_CHANGE_AUSWERTBASIS");
    return nullptr;
  }
  // Copies the existing basis only if evaluation and basis are both of the calculating kind.
  // Otherwise a new one is made, from the entry's own evaluation or from the substitute.
  auto basis = eigene && m_teilEntry.GetPreisBasis().IstArtikelKalkulation() && preis.GetPreisBasis()
                   ? preis.GetPreisBasis()->CreateCopy(nullptr)
                   : manager.CreateKalkPreisBasis(eigene ? preis.GetAuswerteBasis() : ersatz.get(),
                                                  m_teilEntry.GetArtikelZeit());
  if (basis) return std::make_unique<Y_PosTabEntryVglKalkPreis>(&m_teilEntry, std::move(basis), ansicht);
  YReportError(L"ERF_ERR_CHANGE_PREISBASIS", {}, manager.GetError());
  return nullptr;
}

// ---- Constructions and attachments

auto Y_KonstruktivTeil::AlsPreise(const X_Int32& modus) -> AT_Preise {
  // Traced: null stays null and gives Unberuehrt; 0 gives false and so VkPreisBleibt; 1 and 2 give
  // true and so Neu.
  return Y_TechnikTeil::AlsPreise(modus.IsNull() ? X_Bool() : X_Bool(modus.GetValue() != VkPreisBleibt));
}

bool Y_KonstruktivTeil::ReadGrunddaten(const Leser& leser) {
  // The short name is required as well; if it is missing, the data read before it have already
  // been taken over.
  return ReadDaten(leser, L"grunddaten", m_grunddaten) &&
         (leser.Read(L"grunddaten_kurzbez", m_grunddatenKurzBez) ||
          leser.Fail(L"YAPPFW_ERR_MISSING_XITEM", {L"grunddaten_kurzbez"}));
}

// Fills the caller's art and not m_auswertArt, because RenewPreise has to compare the new kind
// with the old one.
bool Y_KonstruktivTeil::ReadAuswertArt(const Leser& leser, Y_TechnikAuswertArt& art) const {
  return ReadTeil(leser, L"technikauswertart", L"Technik-Auswertart", &art);
}

bool Y_KonstruktivTeil::ReadTechnikInfos(const Leser& leser) {
  bool vorhanden = false;  // else the entry keeps those that it has, unlike its materials
  return leser.Require(L"with_technikinfoliste", vorhanden) &&
         (!vorhanden || ReadTeil(leser, L"technikinfos", L"Y_TechnikInfos", &m_technikInfos));
}

bool Y_KonstruktivTeil::InitRuestZeiten(const Leser& leser) const {
  return leser.Check(L"ERF_ERR_ARTIKELRUESTZEIT_INIT_FAILED", [&](Y_Error& error) {
    return m_teilEntry.GetDaten().m_artikelZeit.SetRuestZeitMenge(m_teilEntry.GetStueck(), error);
  });
}

bool Y_KonstruktivTeil::InitZeiten(const Leser& leser) const {
  Y_KonstruktionsEntryZeitenManager manager(&m_teilEntry);
  Y_ArtikelZeit& zeit = m_teilEntry.GetDaten().m_artikelZeit;
  if (!leser.Check(manager.SetZeitenDaten(zeit, &leser.Data(), leser.Log()), manager.GetError())) return false;
  // Only an explicit false removes times. A missing flag or a true one leaves the list as the
  // manager filled it.
  if (bool mitListe = false; leser.Read(L"with_zeitenliste", mitListe) && !mitListe) {
    zeit.StartMultipleOperations();  // one that is made anew has old ones
    // Removes only the times that come from the technique; all others stay.
    std::erase_if(zeit.GetEinzelZeiten(), std::mem_fn(&Y_EinzelZeit::IsAusTechnik));
    zeit.EndMultipleOperations();
  }
  return true;
}

bool Y_KonstruktivTeil::RenewZeiten(const Leser& leser, AT_Preise preise) const {
  Y_KonstruktionsEntryZeitenManager manager(&m_teilEntry);
  Y_PosTabEntryDaten& daten = m_teilEntry.GetDaten();
  // What was agreed follows the new price from the old one, not from the one that the new times alone come to.
  const auto vereinbart = preise == AT_Preise::Neu ? daten.m_artikelPreis.GetVereinbarung() : std::nullopt;
  const bool ok = UnterPreisKonstanz(preise, [&] {
    return leser.Check(manager.UpdateZeitenDaten(daten.m_artikelZeit, &leser.Data(), leser.Log()), manager.GetError());
  });
  // Put back whether or not the times could be updated.
  daten.m_artikelPreis.SetVereinbarung(vereinbart);
  return ok;
}

bool Y_KonstruktivTeil::InitRabatt(const Leser& leser, const Y_MultiState& zuordnungen) const {
  return leser.Rabatt(Y_ID(), zuordnungen, L"id_rabattgruppe");  // schemes name articles and groups
}

bool Y_KonstruktivTeil::InitPreise(const Leser& leser, Y_AuswertenderPreisManager& manager) const {
  Y_PosTabEntryDaten& daten = m_teilEntry.GetDaten();
  // The order matters: the basis is read first, then the evaluation is created, and the price
  // basis is created last and only if the evaluation succeeded.
  return (leser.ReadPreisBasis(daten.m_preisBasis) || leser.Fail(L"YAPPFW_ERR_MISSING_XVALUE", {L"preisbasis"})) &&
         leser.Check(manager.CreateAuswerteBasis(daten.m_artikelPreis, &leser.Data()) &&
                         manager.CreatePreisBasis(daten.m_artikelPreis, daten.m_preisBasis, daten.m_artikelZeit),
                     manager.GetError());
}

// Say alsKeySeit is 3 and seit is 5: version 2 has neither form, 3 and 4 hold the old key, 5 holds
// the kind but perhaps still as text, and from 6 on it is taken as read.
void Y_KonstruktivTeil::AuswertArtField(Y_Fields& f, int version, int alsKeySeit, int seit) {
  f({}, m_auswertArt, seit);
  if (version == seit) ReadAlteArt(m_auswertArt);
  if (version < alsKeySeit || version >= seit) return;
  Y_LStringW key;
  f({}, key);
  m_auswertArt.FromOldStringKey(key);
}

void Y_KonstruktivTeil::ReadAlteArt(Y_TechnikAuswertArt& art) {
  // Kept apart from art, because FromOldStringKey below overwrites art. Any text other than these
  // leaves it untouched.
  const Y_LStringW text = art.GetText();
  if (text.IsEmpty() || text.CompareNoCase(L"handelskalkulation") == 0 ||
      text.CompareNoCase(L"preis_aus_preistabelle") == 0)
    art.FromOldStringKey(text);
}

void Y_KonstruktivTeil::AltePreisTabellenFields(Y_Fields& f) const {
  X_Id tabelle;
  X_String formel;
  // Both fields are read even if there is no evaluation to take them, so that the fields after
  // them are read from the right place.
  f({}, tabelle);
  f({}, formel);
  if (IAuswerteBasis* auswertung = m_teilEntry.GetArtikelPreis().GetAuswerteBasis())
    auswertung->FixArchiveDataPreisTab(tabelle, formel);
}

// ---- Exchange items

Y_ArchiveRef Y_TeilLeser::Blob(const Y_LStringW& key) const {
  const Y_ExchangeValue* wert = m_item.GetItemValue(key);
  return wert ? wert->GetBlobValue().ToKArchiveSC() : Y_ArchiveRef();
}

bool Y_TeilLeser::Daten(const Y_LStringW& key, Y_CompressedArchive& daten) const {
  // With no plain value under the key, the data must be there as an object; with one, they are
  // taken as a blob.
  if (!m_item.GetItemValue(key)) return Pflicht(key, daten);
  if (const Y_ArchiveRef blob = Blob(key)) daten.SetDataUncompressed(blob);
  return true;
}
