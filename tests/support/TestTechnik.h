/*
 * Prepares data as a technique module would deliver it and makes entries of the technical kinds
 * from it. TechnikArtikel joins an ordinary article with the technical items of a window and a
 * material list of one motor; KalkuliereRollladen moves the priced part of such data into the
 * shutter of a window. The fixture fills entries from data of this kind, collects messages in a
 * shared log and reads prices in the company's view.
 */
#pragma once
#include "../../examples/host/Artikel.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/core/YFileName.h"
#include "platform/screen/YResource.h"
#include "support/TestVorgang.h"

// A sales article as a technique module has configured it: calculated from one material
inline std::unique_ptr<Y_ExchangeItemClass> TechnikArtikel(double ekPreis = 40, const Y_ID& artikel = Artikel::Griff) {
  using Item = Y_ExchangeItemClass;
  auto daten = Artikel::CreateDaten(artikel);
  // Serves only as a source: the items named below are taken out of it and go over to the article.
  const auto fenster = Technik::CreateDaten({});
  for (const Y_LStringW& key :
       Y_String_Array{L"technikmodulkey", L"technikformkey", L"technikdaten", L"with_konstruktionsfehler",
                      L"with_zeitenliste", L"kalkzeitliste", L"with_materialliste"})
    daten->AddItem(fenster->ExtractItemAlive(key));
  Y_TechnikAuswertArt::MatUndZeitenAuswertung().ToExchangeItem(&daten->AddNew<Item>(L"technikauswertart"));
  Y_TechnikPosStatus().ToExchangeItem(&daten->AddNew<Item>(L"technikposstatus"));
  auto motor = std::make_unique<Y_MaterialBeschlag>();
  motor->SetKey(L"MOTOR");
  // With a quantity of 1 the whole material cost is ekPreis, 40 by default.
  motor->SetMenge(1);
  motor->SetPreis(Y_Currency::FromDouble(ekPreis));
  Y_MaterialListe material;
  material.AddTail(std::move(motor));
  material.ToExchangeItem(&daten->AddNew<Y_ExchangeItemSequence>(L"materialliste"));
  daten->SetItem(L"tteckey", L"Antrieb links");
  daten->SetItem(L"preisbasis", Y_AtArtikelPreisBasis::Kalkulation().Get());
  return daten;
}

// Gives the shutter of the window in the data the materials of an article, and their price.
inline void KalkuliereRollladen(Y_ExchangeItemClass& fenster, double ekPreis) {
  // The window must have been built with the shutter as its first attachment.
  Y_ExchangeItemClass& rollladen = *fenster.GetItemSequence(L"anbauten")->GetItemClassByIdx(0);
  const auto kalkuliert = TechnikArtikel(ekPreis);
  for (const Y_LStringW& key :
       Y_String_Array{L"technikauswertart", L"preisbasis", L"with_materialliste", L"materialliste"}) {
    // The old item is taken out and dropped first, so that the key does not stand in the data
    // twice.
    rollladen.ExtractItemAlive(key);
    rollladen.AddItem(kalkuliert->ExtractItemAlive(key));
  }
}

// A quote for tests of the technical kinds of entries.
class TestTechnik : public testing::Test, public TestVorgang {
 protected:
  TestTechnik() { posTab->SetPosNrInkrMode(InkrErsteEbene); }
  Y_KonstruktionsEntry& Fenster(const Technik::Entwurf& entwurf = {}, int stueck = 1) {
    return AddKonstruktion(angebot, entwurf, stueck);
  }

  template <class Entry, class Owner>
  std::unique_ptr<Entry> Fuelle(Owner* owner, std::unique_ptr<Y_ExchangeItemClass> daten) {
    // The entry knows its owner from the start but belongs to the caller until it is appended.
    auto entry = std::make_unique<Entry>(Y_KidFactory::GetNewKid(), owner);
    // A statement of its own, because the order in which arguments are evaluated is not fixed:
    // Protokoll must read the log after the entry has written to it.
    const bool gefuellt = entry->SetPosTabEntryData(*daten, log);
    Verlange(gefuellt, "filling an entry" + Protokoll());
    return entry;
  }
  template <class Entry>
  Entry& AddZubehoer(IPositionEntry& position, std::unique_ptr<Y_ExchangeItemClass> daten) {
    // The reference is taken before the move, after which neu is empty.
    auto neu = Fuelle<Entry>(&position, std::move(daten));
    Entry& zubehoer = *neu;
    Verlange(position.AppendZubehoer(std::move(neu)), "adding an accessory");
    return zubehoer;
  }

  static double Preis(const IPosTabEntry& entry) { return entry.GetAuszuweisendenEinzelPreis(Mandant).ToDouble(); }
  static double EkPreis(const IPosTabEntry& entry) { return entry.GetEigenAnteilEinzelPreisEk(Mandant).ToDouble(); }
  // Each number is followed by a space, the last one too; a position without extensions gives an
  // empty text.
  static std::string Extensions(const IPositionEntry& position) {  // "FARBE ROLL "
    std::string nummern;
    for (const IPosTabEntry* extension : *position.GetPosExtensionListe())
      nummern += extension->GetArtikelNr().ToUtf8() + " ";
    return nummern;
  }
  std::string Protokoll() const {  // the log, and what was reported beside it
    Y_Error error;
    log.ToError(error);
    return error.ToString().ToUtf8() + GetMeldungen();
  }

  // Members are initialised in the order they stand in: the texts are loaded before the quote is
  // created, and posTab can only be fetched once angebot exists.
  const bool mitTexten = YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());  // messages name entries
  IBeleg& angebot = Neu<Y_Angebot>();
  Y_PosTab* const posTab = angebot.GetPositionsDaten();
  Y_ErrorLog log;
};
