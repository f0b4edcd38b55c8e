#pragma once
#include <map>

#include "lumo/documents/YBelegListe.h"
#include "lumo/takeover/YPartnerPreise.h"
#include "lumo/takeover/YUebernahmeLauf.h"
#include "platform/core/YError.h"
#include "platform/trade/YAtVorgangAbrechnungsArt.h"

// Carries positions from one document of a process into the next, piece by piece, and takes pieces back. This is the
// frame; the manager of each receiving kind says which documents it accepts, and by which rules. A document makes one
// for a single operation.
//
// A request that fails changes nothing, and the active error handler is told why. Those before it in a list stay done.
class Y_PositionsUebernahmeManager : public IObject {
  Y_CLASS(Y_PositionsUebernahmeManager)
  enum AT_Mode { Trennen = 1 };  // the successor keeps what comes back, as pieces of its own
  Y_PositionsUebernahmeManager(int mode, const Y_VkVorgang* vorgang);
  explicit Y_PositionsUebernahmeManager(const Y_VkVorgang* vorgang) : Y_PositionsUebernahmeManager(0, vorgang) {}
  ~Y_PositionsUebernahmeManager() override;

  // The second document is of the manager's kind.
  virtual bool UebernehmeInBeleg(IBeleg* quelle, IBeleg* ziel, const Y_PosUebDataListe& auftraege);
  bool UebernehmeInBeleg(IBeleg* quelle, IBeleg* ziel, const Y_PosUebData& auftrag);
  bool ReUebernehmeInBeleg(IBeleg* nachfolger, IBeleg* beleg, const Y_PosUebDataListe& auftraege);
  bool ReUebernehmeInBeleg(IBeleg* nachfolger, IBeleg* beleg, const Y_PosUebData& auftrag);

  // Documents besides these two that have changed, for the caller to save
  bool HasAffectedBelege() const { return !m_affected.IsEmpty(); }
  bool AddAffectedBelege(Y_BelegListe& belege) const;

  Y_Error& GetError() { return m_error; }
  bool NeedsToAdjustGpPreise() const { return m_adjustGpPreise; }
  bool NeedsToRebuildPosText() const { return m_rebuildPosText; }

  // The text of the line by which a later invoice deducts a down payment or a partial invoice, in its languages.
  static bool GetLangBezVorgBeleg(const IBeleg* vorgaenger, const Y_MwstSettings* mwst, const Y_ID& mwstKey,
                                  Y_MultiLanguageRTFText& text, Y_Error& error);
  static IBeleg* GetVorgaengerBeleg(const IPositionEntry* position);  // both null: none, or gone
  static IPositionEntry* GetVorgaengerPosition(const IPositionEntry* position);
  // The same, or what an invoice has a copy of in the contract that it bills
  static const IPositionEntry* GetVereinbartePosition(const IPositionEntry& position);
  // Pieces join those that are there only as the same article, of the same size and make.
  static bool IsGleicheBauart(const IPositionEntry& eine, const IPositionEntry& andere);
  // Has a line another size, quantity or make than the one that more pieces would come from, or does it lack an
  // accessory of that one? It may have more itself. A sum counts what is there. Null: no.
  static bool IsAndersGebaut(const IPositionEntry* position, const IPositionEntry* vorlage);
  // Have both in the document of the first one the same cash discount, share as a service and place in the books, and
  // the same discount for the customer or on their goods groups?
  static bool HabenGleicheKonditionen(const IPosTabEntry& eine, const IPosTabEntry& andere);
  // Documents that go into one may have agreed on different prices, VAT or terms for the accessories that they sum. Has
  // that of the position done so, for what the sum is here?
  static bool IsGleicheSumme(const IPositionEntry& eine, const IPositionEntry& andere);
  static bool IsAndersSummiert(const IPositionEntry& position, const IPositionEntry& summe);
  // Does the one only offer what the other one sells, itself or a part of it?
  static bool IsNurEinmalVerkauft(IPositionEntry& eine, IPositionEntry& andere);
  // Does a piece cost something else there than it was agreed for? With another rate of exchange it does so in one view
  // only. Of a sum, which may count other windows there, it is a unit.
  static bool IsAndersBerechnet(IPositionEntry& vereinbarte, IPositionEntry& berechnete);
  // Would a copy of the other one cost another VAT in the document of the position? gefragte: sums that come along
  static bool IsAndersVersteuert(const IPositionEntry* position, const IPositionEntry* andere,
                                 const Y_Kid_Set& gefragte);
  // Or is there a discount, for the customer or on a goods group, that holds for a part of one of them only?
  static bool IsAndersRabattiert(const IPositionEntry& position, const IPositionEntry& andere);
  static bool HatAndereKonditionen(const IPositionEntry* position, const IPositionEntry* andere,
                                   const Y_Kid_Set& gefragte);
  static bool GiveNeueId(IPositionEntry& kopie);  // the target has another position under its own
  static void GiveNeueIdsDarunter(IPositionEntry& position);

 protected:
  using Position = std::unique_ptr<IPositionEntry>;

  // What a kind of document makes of the positions that it gets.
  enum AT_Regel : std::uint32_t {
    MitZielPosition = 1 << 0,      // a request may name the position that its pieces join
    MitTerminen = 1 << 1,          // the dates of delivery and installation come along
    TextNeu = 1 << 2,              // the text follows the receiver's scheme
    OhneSummenPosition = 1 << 3,   // also where the whole document moves, a summed position becomes an article
    OhneAlternative = 1 << 4,      // an alternative position becomes a standard one
    OhneAlternativAnbau = 1 << 5,  // and so do alternative extensions
    // Summed accessories of these kinds are dropped, unless the request is for alternatives too.
    OhneAlternativZubehoer = 1 << 6,
    OhneBedarfsZubehoer = 1 << 7,
    JedeRueckgabe = 1 << 8  // a list of hand-backs goes on after one that fails
  };
  virtual std::uint32_t GetRegeln() const = 0;

  struct Schritt {  // one request; it moves pieces from Von to Nach
    Y_UebernahmeLauf& Lauf;
    IBeleg &Von, &Nach;
    const Y_PosUebData& Auftrag;
  };
  virtual bool Uebernehme(const Schritt& schritt) = 0;
  virtual bool ReUebernehme(const Schritt& schritt) = 0;
  bool Run(IBeleg* von, IBeleg* nach, Y_UebernahmeLauf::Richtung richtung, const Y_PosUebDataListe& auftraege,
           const std::function<bool(const Schritt&)>& schritt);
  static Y_PosUebDataListe Nur(const Y_PosUebData& auftrag);
  bool IsSingleGp() const { return m_abrechnungsArt.IstSingleGp(); }

  // Ways of taking over
  bool Copy(const Schritt& schritt);                               // with its piece count; no piece changes its state
  bool UebernehmeStuecke(const Schritt& schritt, Y_Uebergabe an);  // or copies, when the request asks for that
  bool TakeAusLv(const Schritt& schritt, Y_Uebergabe an);

  // What is billed is the position of the order or the main order. It moves by itself if it has gained or lost a sum of
  // its accessories on its way, or was a sum and went on as an article, or no longer counts the same.
  static bool IsGleichSummiert(const IPositionEntry& herkunft, const IPositionEntry& position);
  // The sum here has the price of its first document. Is it for positions of one that has agreed on something else for
  // it than this one? Then neither this one comes, nor do the accessories that it counts join.
  static bool IsSummeEinesAnderen(const Schritt& schritt, const IPositionEntry& summe);
  bool HatAndereSummen(const Schritt& schritt, const IPositionEntry& vorlage) const;
  static bool HatSummeVon(const Schritt& schritt, const IPositionEntry& vorlage);      // one has come before it
  static bool KostenWeitereAnders(IPositionEntry& weitere, IPositionEntry& fruehere);  // as the ones before them
  // Prices are compared when the run is over: a sum of accessories may arrive after the windows that it is for.
  void CompareAmEnde(std::function<void()> vergleich) { m_vergleiche.push_back(std::move(vergleich)); }
  // By their ids: a later request of the list may replace one of them.
  void CompareAmEnde(const IPositionEntry& eine, const IPositionEntry& andere,
                     std::function<void(IPositionEntry&, IPositionEntry&)> vergleich);

  // Their steps
  struct Ankunft {  // how pieces arrive
    Y_Uebergabe An;
    Y_PosHerkunft Herkunft;
    Y_StatusZeile Vorlage;  // of a new line
    bool Kopie = false;     // an earlier invoice has billed them
  };
  static Y_StatusZeile FindAngefragte(const Schritt& schritt);  // none: reported
  // For what is billed. The pieces may have been chosen before another document got some of them. False: so they were,
  // which is reported.
  static bool HasNurFreie(const Schritt& schritt, Y_StueckStatus::Test vergeben);
  bool Take(const Schritt& schritt, Y_StueckWeg& weg, const Ankunft& ankunft);
  void CompareMwst(const Schritt& schritt, const Ankunft& ankunft, const Y_StatusZeile& bisher);
  Y_StatusZeile FindUebernommenePosition(const Schritt& schritt, const Ankunft& ankunft) const;
  virtual bool TakeAsNew(const Schritt& schritt, Y_StueckWeg& weg, const Y_StatusZeile& vorlage,
                         std::unique_ptr<Y_PositionsStatus> status);
  virtual Position CreatePositionsKopieForUebernahme(const Schritt& schritt, const IPositionEntry& vorlage) const;
  // Of a summed position that moves by itself
  static void GiveBedarf(IPositionEntry& artikel, const IPositionEntry& summe, const Y_OffeneStuecke& offene = nullptr);
  virtual void PrepareForEmpfaenger(const Schritt&, IPositionEntry&) const {}  // the copy, before its options are named

  // Taking back. The answer is the line that has got its pieces back; none: failed.
  Y_StatusZeile TakeBack(const Schritt& schritt, Y_Rueckgabe an, Y_Ruecknahme aus);
  static Y_StatusZeile FindEmpfaenger(const Schritt& schritt, Y_Rueckgabe an, const Y_PosHerkunft& herkunft);
  // From an invoice. What was billed through the documents that follow the receiver is open again there too: in those
  // of the first kind, then in those of the next kind that follow them.
  bool TakeBackBerechnetes(const Schritt& schritt, Y_Rueckgabe an, Y_Ruecknahme aus,
                           std::span<const Y_AtVKBelegArt> folgende);

  bool InitUebernahmeSettings(const IBeleg* quelle, const IBeleg* ziel);
  static bool IsGpWaehrungDifferent(const IBeleg* a, const IBeleg* b);
  static bool IsPosTextSchemaDifferent(const IBeleg* a, const IBeleg* b);

  Y_PartnerPreise m_partnerPreise;

 private:
  bool Applies(AT_Regel regel) const { return (GetRegeln() & regel) != 0; }
  int CountUngefragte(const Schritt& schritt, const IPositionEntry& option) const;
  void DecideAlternativen(IPositionEntry& kopie, const IPositionEntry& vorlage, const Y_PosUebData& auftrag) const;

  const bool m_trennen;
  const Y_AtVorgangAbrechnungsArt m_abrechnungsArt;
  bool m_rebuildPosText = false, m_adjustGpPreise = false;
  // The pieces that the run is to move, or to discard: a sum may stand before the positions that it counts. Few ask.
  struct Gefragte {
    Y_Kid_Set Positionen, Stuecke, Verworfene;
  };
  const Gefragte& GetGefragte() const;
  const Y_PosUebDataListe* m_auftraege = nullptr;  // of the run
  mutable std::optional<Gefragte> m_gefragte;
  // Has a document agreed on something else for a sum than the one that this is of here? Each of its positions asks.
  mutable std::map<std::pair<Y_ID, Y_ID>, bool> m_andereSummen;
  std::vector<std::function<void()>> m_vergleiche;
  Y_String_Array m_andererPreis;     // positions that later pieces join at that of the earlier ones
  Y_String_Array m_andererMwstSatz;  // positions of which earlier pieces are taxed at another rate
  Y_BelegListe m_affected;
  Y_Error m_error;
};

// Begins the class of a kind's manager, with its rules as AT_Regel.
#define Y_UEBERNAHME_MANAGER(Name, Basis, Regeln)                 \
  Y_CLASS(Name)                                                   \
  using Basis::Basis;                                             \
                                                                  \
 private:                                                         \
  std::uint32_t GetRegeln() const override { return Regeln; }     \
  bool Uebernehme(const Schritt& schritt) override;               \
  bool ReUebernehme(const Schritt& schritt) override;
