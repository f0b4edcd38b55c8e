#pragma once
#include <gtest/gtest.h>

#include "../../examples/host/Technik.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/production/YBelegPlanung.h"
#include "platform/store/IWorkSpace.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestServices.h"
#include "support/TestStammdaten.h"

// A sales process of one customer, with the master data and the sibling modules that its documents need.
//   class Rabatte : public testing::Test, public TestVorgang {};
//   auto& angebot = Neu<Y_Angebot>();
//   AddPosition(angebot, 3, 100.0);
//   auto& auftrag = Folge<Y_Auftrag>(angebot);
//   EXPECT_EQ(SpeichereUndLade(auftrag).GetBelegSumme(Mandant), Betrag(357));
// What fails in here throws, with the messages that were reported.
class TestVorgang {
 public:
  static constexpr Y_ID Kunde{9001};   // "K-100", Anna Berger in Ulm; pays by Stammdaten::Zahlung
  static constexpr Y_ID Ausland{722};  // a regional scheme: dollars and English
  static constexpr Y_LumoAnsicht Mandant = Y_LumoAnsicht::Mandant(), Gp = Y_LumoAnsicht::Gp();
  static Y_Currency Betrag(double betrag) { return Y_Currency::FromDouble(betrag); }

  explicit TestVorgang(const Y_ID& regionalschemaDesKunden = Stammdaten::Inland);
  virtual ~TestVorgang();

  // A new document of the process, with a number ("B-1", "B-2" ...) and its defaults
  IBeleg& Neu(const Y_LStringW& className, const IBeleg* referenz = nullptr);
  template <class Beleg>
  Beleg& Neu(const IBeleg* referenz = nullptr) {
    return dynamic_cast<Beleg&>(Neu(Beleg::StaticClassName(), referenz));
  }
  // One that has taken over all positions of its predecessor. Nothing of the head is taken over.
  IBeleg& Folge(const Y_LStringW& className, IBeleg& vorgaenger, const IBeleg* referenz = nullptr);
  template <class Beleg>
  Beleg& Folge(IBeleg& vorgaenger, const IBeleg* referenz = nullptr) {
    return dynamic_cast<Beleg&>(Folge(Beleg::StaticClassName(), vorgaenger, referenz));
  }

  // A free article at the end of the table, at that price a piece in the company's currency
  IPositionEntry& AddPosition(IBeleg& beleg, int stueck, double preis, const Y_ID& mwstKey = Stammdaten::Mwst19);
  // One of the example host's technique module
  Y_KonstruktionsEntry& AddKonstruktion(IBeleg& beleg, const Technik::Entwurf& entwurf = {}, int stueck = 1);

  void Speichere();         // the process and all its documents
  void SpeichereUndLade();  // into a new workspace: all references to the process and its documents end here
  template <class Beleg>
  Beleg& SpeichereUndLade(Beleg& beleg) {
    const Y_ID kid = beleg.GetKid();
    SpeichereUndLade();
    return dynamic_cast<Beleg&>(GetBeleg(kid));
  }
  IBeleg& GetBeleg(const Y_ID& kid);

  void SetKundenWaehrung(const Y_LStringW& isoCode, int nkStellen, double kurs);  // of the next documents
  void SetzeSaegeInSerie();  // a single window takes it twice the time of one out of four

  static Y_ExchangeItemClass CreatePartnerDaten(const Y_ID& kid, const Y_LStringW& nummer, const Y_ID& regionalschema);
  // Lets a service of a sibling module answer what the function writes.
  using Antwort = std::function<void(const Y_ExchangeItemClass& request, Y_ExchangeItemClass& answer)>;
  void SetAntwort(const Y_LStringW& modul, const Y_LStringW& service, Antwort antwort = nullptr);
  std::string GetMeldungen() const;  // for the message of a failed test
  void Verlange(bool gelungen, const std::string& was) const;

  RecordingErrorHandler errors;
  TestStammdaten stammdaten;
  TestServices services;
  std::unique_ptr<IWorkSpace> workSpace;
  Y_VkVorgang* vorgang = nullptr;  // the workspace's

 private:
  void SetServices();
  void NeuerWorkSpace();

  std::map<Y_ID, Y_BelegPlanung> m_planungen;  // which the host keeps, by document
  int m_belege = 0;
};
