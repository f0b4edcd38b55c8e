/*
 * Fills a technique article that stands as its own position, either from the answers of its
 * modules or from an attachment of a window. The first way is a chain of reading steps that ends
 * at the first failure. The second copies position data, technique values and surcharges, and
 * brings the quantities of the surcharges from the whole window down to one attachment.
 */
#include "lumo/entries/YTechnikArtikelEntry.h"

#include "lumo/managers/YPosTabEntryManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"

bool Y_TechnikArtikelEntry::SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  return Leser::Run(*this, &data, log, [&](Leser& leser) {
    if (!leser.Presence()) return false;
    if (!SetBasePosTabEntryData(data, {}, log)) return false;
    if (!leser.WarnIfInTrashCan()) return false;
    if (!ReadArtikel(leser)) return false;
    if (!ReadModul(leser)) return false;
    if (!ReadStatus(leser)) return false;
    if (!ReadDaten(leser, L"technikdaten", m_technikdaten)) return false;
    if (!leser.Picture()) return false;
    if (!ReadStueck(leser)) return false;
    if (!InitMenge(leser)) return false;
    if (!ReadGewicht(leser)) return false;
    if (!leser.Zeiten()) return false;
    if (!leser.Rabatt(m_artikelId)) return false;
    if (!ReadGeliefertesMaterial(leser)) return false;
    if (!InitPreisUndTexte(leser)) return false;
    if (!ReadTechnikError(leser)) return false;
    return CreateZubehoer(leser);
  });
}

// The choice hangs on m_technikStatus, so the status must be known by now: SetPosTabEntryData runs
// ReadStatus before this step.
bool Y_TechnikArtikelEntry::InitMenge(const Leser& leser) {
  return leser.Menge([&](Y_ArtikelMenge& menge, Y_Error& error) {
    return IsServiceBased() ? menge.InitByTechnikData(&leser.Data(), error) && ReadServiceArtikelNr(leser)
                            : menge.InitByArtikelData(&leser.Data(), error);
  });
}

bool Y_TechnikArtikelEntry::CopyFromAnbauEntry(const Y_AnbauEntry* anbau) {
  // The owner is checked here because its extension list is read further down.
  if (!anbau || !anbau->GetOwner() || !Y_PosTabEntryManager::CopyPositionDataFrom(this, anbau)) return false;
  GetTechnikWerte() = anbau->GetTechnikWerte();
  m_technikdaten.SetDataUncompressed(anbau->GetTechnikdaten());
  SetAdditionalArtikelData(anbau->GetAddTMData());
  const Y_PosExtensionListe* const extensions = anbau->GetOwnerPosition()->GetPosExtensionListe();
  for (const Y_ZuschlagFaktorEntry* zuschlag : extensions->GetZuschlaege(anbau)) {  // its colour comes along
    std::unique_ptr<IPosExtensionEntry> eigener = zuschlag->CreateCopy(this);
    // The copied surcharge now belongs to the position itself, so it must not refer to the
    // attachment any more, and its kind is derived anew under the kind of this position.
    eigener->GetZuschlagFaktorEntry()->SetAnbauRef({});
    eigener->SetPosArt(zuschlag->GetPosArt()->CreateUnter(*GetPosArt(), *anbau->GetPosArt()));
    // It was counted for the window. Where the attachments have no whole number each, its quantity is shared.
    if (const int stueck = anbau->GetStueck(), alle = eigener->GetStueck(); stueck > 1) {
      // With 3 attachments, 6 pieces become 2 each. 7 pieces do not divide, so one piece remains
      // and its quantity takes the factor 7 / 3: 1.5 becomes 3.5, and three times that is again 7
      // times 1.5.
      if (alle % stueck) {
        Y_ArtikelMenge& menge = eigener->GetDaten().m_artikelMenge;
        menge.ResetMengenBezug();
        menge.SetHandeingabeMenge(menge.GetHandeingabeMenge().GetValue() * alle / stueck);
        eigener->GetZuschlagFaktorEntry()->NoteGetippteMenge();
      }
      eigener->SetStueck(alle % stueck ? 1 : alle / stueck);
    }
    m_extensions.InsertElement(std::move(eigener));
  }
  // Only this call decides the result; the text is marked as current either way.
  const bool ok = m_artikelMenge.SetFormelSupport(false);  // the measures of an article are no formulas
  SetLangTextAktuell();                                    // it came along, also what was typed into it
  return ok;
}
