#pragma once
#include <regex>

#include "../entries/EntryFixture.h"
#include "../printdata/Druck.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/entries/YFreeArtikelEntry.h"
#include "lumo/entries/YFreePositionEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/production/YTechnikStueckListEntry.h"
#include "lumo/subentries/YFreeZubehoerEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "platform/core/IWorkerThread.h"
#include "support/TestTechnik.h"
#include "support/TestVariante.h"

using Baum = Druck;  // any tree of items

// What a creator writes; it throws with the creator's reasons when that fails.
template <class Ersteller, class... Argumente>
Baum Erstelle(Ersteller&& ersteller, const Argumente&... argumente) {
  if (!ersteller.DoWork(argumente...))
    throw std::runtime_error("not written: " + ersteller.GetError().ToString().ToUtf8());
  return Baum(*ersteller.GetExchangeData());
}
template <class Ersteller>
Baum MitTexten(IBeleg& beleg) {
  return Erstelle(Ersteller(nullptr), &beleg, Y_AtLangtextExportFormat::String(), Y_AtPictureExportFormat::Binaer());
}

// The entries of a list, and in brackets those of the lists below them: "artikel(zubehoer(folgezubehoer)())
// artikel()()"
inline std::string Gliederung(const Baum& liste, const std::vector<std::string>& unterListen = {
                                                     "zubehoerliste", "posextensionliste", "folgezubehoerliste"}) {
  std::string text;
  for (const Baum& entry : liste.Kinder()) {
    text += (text.empty() ? "" : " ") + std::regex_replace(entry.Name(), std::regex("^y_|entry$"), "");
    for (const std::string& key : unterListen)
      if (entry.Has(key)) text += "(" + Gliederung(entry[key], unterListen) + ")";
  }
  return text;
}

struct Fortschritt : IWorkerThread {
  bool HasToAbort() const override { return meldungen >= abbruchNach; }
  void ReportProgress(const Y_LStringW&, int current, int total, bool ohneWarnung) override {
    ++meldungen;
    verlauf += std::to_string(current) + "/" + std::to_string(total) + (ohneWarnung ? " " : "! ");
  }
  int meldungen = 0, abbruchNach = 1000;
  std::string verlauf;
};

class Export : public EntryFixture {
 protected:
  explicit Export(const Y_ID& regionalschemaDesKunden = Stammdaten::Inland) : EntryFixture(regionalschemaDesKunden) {
    YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  }
  void TearDown() override { EXPECT_EQ(GetMeldungen(), ""); }

  void Beginne(const Y_LStringW& className, const IBeleg* referenz = nullptr) {
    beleg = &Neu(className, referenz);
    posTab = beleg->GetPositionsDaten();
    posTab->SetPosNrInkrMode(InkrErsteEbene);
  }

  // A document of the kind with what it refers to, with two pieces at 100.00 where it takes positions
  IBeleg& BelegDerArt(const std::string& art) {
    static const std::map<std::string, std::string> referenzen{
        {"BetriebsAuftrag", "Auftrag"}, {"Lieferschein", "Auftrag"},      {"AbschlagsZahlung", "Auftrag"},
        {"TeilRechnung", "Auftrag"},    {"SchlussRechnung", "Auftrag"},   {"BuergschaftsRechnung", "SchlussRechnung"},
        {"Gutschrift", "Rechnung"},     {"AusgehendeAnfrage", "Angebot"}, {"AusgehendeBestellung", "Auftrag"}};
    IBeleg& neu =
        Neu(Y_LStringW::FromUtf8("Y_" + art), referenzen.contains(art) ? &BelegDerArt(referenzen.at(art)) : nullptr);
    if (neu.Supports(L"Y_FreeArtikelEntry")) AddPosition(neu, 2, 100);
    return neu;
  }

  // Every kind that a user can enter. The handle under the last article is summed.
  void AddAlleArten() {
    AddZeile(L"Y_TextEntry");
    Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true, .mitRollladen = true});
    Y_ZubehoerEntry& griff = AddZubehoer(fenster);
    Verlange(griff.AppendFolgeZubehoer(Fill<Y_StueckListEntry>(&griff, Artikel::Schraube)) &&
                 griff.AppendFolgeZubehoer(Fill<Y_TechnikStueckListEntry>(&griff, *TechnikArtikel())) &&
                 fenster.AppendZubehoer(Fill<Y_TechnikZubehoerEntry>(&fenster, *TechnikArtikel())) &&
                 fenster.AppendZubehoer(Fill<Y_FreeZubehoerEntry>(&fenster, Artikel::Sonderteil)),
             "accessories");
    if (beleg->Supports(L"Y_KonstruktionsVarEntry")) Add(CreateVariante(fenster));
    Add(Fill<Y_FreeArtikelEntry>(posTab, Artikel::Sonderteil));
    Add(Fill<Y_TechnikArtikelEntry>(posTab, *TechnikArtikel()));
    auto fugen = Fill<Y_SumPosTabEntry>(posTab, Artikel::Abdichtung);
    fugen->SetPosBezugsListe({fenster.GetKid()});
    Add(std::move(fugen));
    AddZeile(L"Y_FreePositionEntry");
    AddZeile(L"Y_ZwSumEntry");
    AddZeile(L"Y_UmbruchEntry");
    AddSumme(AddZubehoer(AddArtikel(Artikel::Insektenschutz), Artikel::Schlossgriff));
    Verlange(beleg->AktualisiereAlles(), "totals");
  }

  void SetPartner(std::initializer_list<std::pair<Y_AtGpToGpRelationType, Y_LStringW>> partner) {
    Y_GpToGpRelationList relationen;
    for (const auto& [rolle, nummer] : partner) {
      Y_GpToGpRelation& relation = relationen.emplace_back();
      relation.SetGp(Y_KidFactory::GetNewKid());
      relation.SetRelationType(rolle);
      relation.SetGpIdentnummer(nummer);
    }
    vorgang->SetGpRelationen(relationen);
  }

  // As the host keeps them
  void SetTermine(std::initializer_list<std::pair<AT_BelegTermin, Y_Date>> tage) {
    Y_BelegPlanung planung;
    for (const auto& [art, tag] : tage) planung.GetTermine().emplace_back(art).MoveStartTo(tag);
    SetAntwort(L"casesvc", L"$get_belegtermine", [planung](const Item&, Item& answer) {
      planung.GetTermine().ToExchangeItem(&answer.AddNew<Y_ExchangeItemSequence>(L"belegtermine"));
      planung.GetTourInfos().ToExchangeItem(&answer.AddNew<Item>(L"tourinfo"));
    });
  }
};
