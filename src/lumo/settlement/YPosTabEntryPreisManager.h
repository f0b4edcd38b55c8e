#pragma once
#include "lumo/managers/YPosTabEntryManager.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/prices/YArtikelPreis.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/calc/YMaterialPreis.h"
#include "platform/trade/YPreisDBSchema.h"

class Y_PosTabEntryTextManager;

// Decides where the price of an entry comes from: it makes price bases of the entry's evaluation, installs, switches
// and renews them. An entry makes the manager of its kind for one operation. False or null: see GetError.
//
// Data that the evaluation cannot give are no failure here: the basis is made without them and carries the reason.
class Y_PosTabEntryPreisManager : public Y_PosTabEntryManager {
  Y_CLASS(Y_PosTabEntryPreisManager)
  using PreisBasis = std::unique_ptr<IPreisBasis>;
  explicit Y_PosTabEntryPreisManager(IPosTabEntry* entry);  // null: every operation fails

  // ---- By the kind of basis
  // Where that kind fails, the user is told why, the price is entered by hand, and art says so.
  bool CreatePreisBasis(Y_ArtikelPreis& preis, Y_AtArtikelPreisBasis& art, const Y_ArtikelZeit& zeit);
  // The same at a renewal: where the evaluation cannot give the data, the price that is there stays, with the reason.
  bool ReplacePreisBasis(Y_ArtikelPreis& preis, Y_AtArtikelPreisBasis& art, const Y_ArtikelZeit& zeit);
  // Refused when the evaluation cannot give the data, and the entry would become free.
  bool ChangePreisBasisTo(Y_ArtikelPreis& preis, const Y_AtArtikelPreisBasis& art, const Y_ArtikelZeit& zeit);
  // After the evaluation changed; unless neu, the user's changes of the basis stay. The unnamed flag has no effect.
  bool RenewPreisBasis(Y_ArtikelPreis& preis, const Y_AtArtikelPreisBasis& art, bool, bool neu,
                       const Y_ArtikelZeit& zeit);
  // False without a message: the basis is no calculated one.
  bool ApplyKalkSchema(Y_ArtikelPreis& preis, const Y_ArtikelZeit& zeit, const Y_KalkSchema& schema,
                       const Y_ObjektKalkulationSettings& settings);
  bool InitBasisByArtikelPreis(Y_ArtikelPreis& preis, const Y_Currency& artikelPreis);

  // ---- The same for one kind, whether the entry supports it or not
  bool ChangePreisBasisToEinkaufsPreis(Y_ArtikelPreis& preis);  // keeps list price and purchase prices
  bool ChangePreisBasisToVerkaufsPreis(Y_ArtikelPreis& preis);
  bool ChangePreisBasisToVerkaufsMatEKPreis(Y_ArtikelPreis& preis);
  bool ChangePreisBasisToTeilKalk(Y_ArtikelPreis& preis, const Y_ArtikelZeit& zeit);
  bool ChangePreisBasisToKalkulation(Y_ArtikelPreis& preis, const Y_ArtikelZeit& zeit);
  bool ChangePreisBasisToHandeingabe(Y_ArtikelPreis& preis);
  bool RenewPreisBasisEinkaufsPreis(Y_ArtikelPreis& preis, bool, bool neu);
  bool RenewPreisBasisVerkaufsPreis(Y_ArtikelPreis& preis, bool, bool neu);
  bool RenewPreisBasisTeilKalk(Y_ArtikelPreis& preis, bool, bool neu, const Y_ArtikelZeit& zeit);
  bool RenewPreisBasisKalkulation(Y_ArtikelPreis& preis, bool, bool neu, const Y_ArtikelZeit& zeit);
  bool RenewPreisBasisHandeingabe(Y_ArtikelPreis& preis, bool, bool neu);

  // ---- New bases in the company's currency; without scheme and settings by those of the entry
  PreisBasis CreateEinkaufsPreisBasis(IAuswerteBasis* auswertung);
  PreisBasis CreateVerkaufsPreisBasis(IAuswerteBasis* auswertung);
  PreisBasis CreateHandeingabePreisBasis(IAuswerteBasis* auswertung);
  virtual PreisBasis CreateVerkaufsMatEKPreisBasis(IAuswerteBasis* auswertung);  // no kind has one
  PreisBasis CreateTeilKalkPreisBasis(IAuswerteBasis* auswertung, const Y_ArtikelZeit& zeit);
  PreisBasis CreateKalkPreisBasis(IAuswerteBasis* auswertung, const Y_ArtikelZeit& zeit);
  PreisBasis CreateTeilKalkPreisBasis(IAuswerteBasis* auswertung, const Y_ArtikelZeit& zeit, const Y_KalkSchema& schema,
                                      const Y_ObjektKalkulationSettings& settings);
  PreisBasis CreateKalkPreisBasis(IAuswerteBasis* auswertung, const Y_ArtikelZeit& zeit, const Y_KalkSchema& schema,
                                  const Y_ObjektKalkulationSettings& settings);
  bool IsKalkSchemaRequired() const;  // in every document but those of a transfer
  bool IsObjKalkSettingsRequired() const;

  // ---- The sums over all measures of the entry; after a failure those of the measures before it
  bool ErmittlePreisTabellenPreis(const Y_PreisTabelle* tabelle, const Y_LStringW& formel, Y_Currency& listenPreis,
                                  Y_Currency& ekPreis, Y_Currency& vkPreis);
  bool ErmittlePreisTabellenPreisPerService(const Y_LStringW& kurzBez, const Y_LStringW& formel,
                                            Y_Currency& listenPreis, Y_Currency& ekPreis, Y_Currency& vkPreis);

  // ---- Discounts
  // The one for the customer that was typed or chosen for an entry like this one; entry: knows the scheme
  static void TakeVereinbartenRabatt(Y_ArtikelPreis& preis, const Y_ArtikelPreis& wie, const IPosTabEntry& entry);

  // ---- Special prices of a building project
  static bool AdjustMaterialPreis(const IPosTabEntry* entry, Y_MaterialPreis& preis,
                                  const Y_ObjektKalkulationSettings& settings);
  static bool AdjustErstenMaterialPreis(const IPosTabEntry* entry, Y_MaterialPreise& preise,
                                        const Y_ObjektKalkulationSettings& settings);
  static bool AdjustMaterialPreise(const Y_MaterialListe& material, Y_MaterialPreise& preise,
                                   const Y_ObjektKalkulationSettings& settings);

  // Of a technical article, accessory or line of a parts list; null or false for every other entry
  static const Y_MaterialListe* GetTechnikMaterialListe(const IPosTabEntry* entry);
  static bool GetTechnikMaterialListe(const IPosTabEntry* entry, Y_MaterialListe& material);
  // True: the surcharge factors of a construction whose basis has changed must follow, to this kind.
  static bool GetZuschlagFaktorPreisBasis(const Y_AtArtikelPreisBasis& neu, const Y_AtArtikelPreisBasis& bisher,
                                          Y_AtArtikelPreisBasis& art);

 protected:
  struct Kalkulation {  // what a calculated basis is made of
    IAuswerteBasis& auswertung;
    const Y_ArtikelZeit& zeit;
    const Y_KalkSchema& schema;
    const Y_ObjektKalkulationSettings& settings;
    bool mitEigenemSchema;  // that of the entry, not one that is applied
  };
  struct Ladung {  // what an evaluation gives for a basis
    bool FuerKalkulation(const IPosTabEntry* entry, IAuswerteBasis& auswertung);
    bool FuerTeilKalkulation(const IPosTabEntry* entry, IAuswerteBasis& auswertung, const Y_MaterialListe& material);

    X_Currency listenPreis, vkPreis;
    Y_MaterialPreise preise;
    Y_FremdSystemPreise fremd;
    Y_PreisDBSchema dbSchema;
    double verschnittSatz = 0;
    Y_Error error;
  };
  enum class Sonderpreise { Ohne, AuchLeere, Gefuellte };  // the settings of the entry that a calculation asks for

  // What the kinds do differently; here as an article does it
  virtual PreisBasis Calculate(const Kalkulation& kalkulation);
  virtual PreisBasis CalculateTeil(const Kalkulation& kalkulation);
  virtual Sonderpreise GetSonderpreise(bool /*teilKalk*/) const { return Sonderpreise::Gefuellte; }
  virtual bool KeepsPreisBasis() const { return false; }  // every switch and renewal succeeds and does nothing

  PreisBasis CalculateArtikelTeil(const Kalkulation& kalkulation, const Y_MaterialListe& liste, bool nieNachGewinn);
  template <class Basis>
  PreisBasis Neu(const auto&... daten) const {
    return std::make_unique<Basis>(m_waehrung, m_entry->GetPreisDarst(), daten...);
  }
  template <class Basis>
  PreisBasis OhnePreis(const Ladung& ladung) const {  // with the rate of waste for the first price that comes
    PreisBasis basis = Neu<Basis>(ladung.error);
    basis->SetVerschnittSatz(ladung.verschnittSatz);
    return basis;
  }
  template <class Auswertung>
  bool SetAuswertung(Y_ArtikelPreis& preis, auto fuelle) const {  // a new one, if it takes its data
    auto neue = std::make_unique<Auswertung>(m_waehrung);
    return fuelle(*neue) && Install(preis, std::move(neue));
  }
  static bool Install(Y_ArtikelPreis& preis, std::unique_ptr<IAuswerteBasis> auswertung);  // false: null

  static Y_AtArtikelPreisBasis GetZuschlagPreisBasis(const Y_AtArtikelPreisBasis& position);  // of a surcharge there
  bool HasAuswertung(const Y_ArtikelPreis& preis);
  Y_LStringW GetIdentification(bool kurz) const;

  IPosTabEntry* const m_entry;
  const Y_Waehrung* const m_waehrung;  // the company's; null outside a table
  bool m_warNurGetippt = false;        // before the evaluation was updated

 private:
  bool ReadKalkulationsDaten(bool teilKalk, Y_KalkSchema& schema, Y_ObjektKalkulationSettings& settings);
  enum class OhneDaten { Erlaubt, Verweigert, PreisBleibt };  // in a new basis that would make the entry free
  bool Create(Y_ArtikelPreis& preis, Y_AtArtikelPreisBasis& art, const Y_ArtikelZeit& zeit, OhneDaten ohneDaten);
  bool Switch(Y_ArtikelPreis& preis, const Y_AtArtikelPreisBasis& art, const Y_ArtikelZeit& zeit,
              OhneDaten ohneDaten = OhneDaten::Erlaubt);
  bool Install(Y_ArtikelPreis& preis, PreisBasis neue, OhneDaten ohneDaten);
  bool InstallErneuerte(Y_ArtikelPreis& preis, PreisBasis neue, bool getippt = false);
  // istGetippt: whether the price of the old basis was typed. It is asked only when the new one brings none.
  bool Erneuere(Y_ArtikelPreis& preis, const Y_AtArtikelPreisBasis& art, const std::function<bool()>& schritt,
                const std::function<bool()>& istGetippt);
  PreisBasis CreateEinkaufsPreisBasis(const IPreisBasis& bisher, IAuswerteBasis* auswertung);
  bool IsUnterstuetzt(const Y_AtArtikelPreisBasis& art);
  bool HasPreisBasis(const Y_ArtikelPreis& preis);
  bool Renew(Y_ArtikelPreis& preis, const std::function<bool()>& schritt);
  bool Aktualisiere(Y_ArtikelPreis& preis);  // the basis that it has, from the evaluation
  bool Replace(Y_ArtikelPreis& preis, PreisBasis basis, bool neu);
};

// A manager that also makes and updates the evaluation of its entry, from the item that the entry is filled from.
class Y_AuswertenderPreisManager : public Y_PosTabEntryPreisManager {
 public:
  bool CreateAuswerteBasis(Y_ArtikelPreis& preis, Y_ExchangeItem* item);
  bool UpdateZuordnungsDaten(Y_ArtikelPreis& preis, const Y_MultiState& zuordnungen, Y_ExchangeItem* item);
  virtual bool UpdateAuswerteBasis(Y_ArtikelPreis& preis, Y_ExchangeItem* item) = 0;  // the one that is there
  // To materials and times, with a new calculation
  bool ChangeAuswertungToKalkulation(Y_ArtikelPreis& preis, const Y_ArtikelZeit& zeit);
  virtual std::unique_ptr<IAuswerteBasis> CreateKalkAuswerteBasis() = 0;  // from the entry's materials or prices

 protected:
  enum class Daten { Alle, Zuordnung };
  using Y_PosTabEntryPreisManager::Y_PosTabEntryPreisManager;
  virtual bool NeueAuswertung(Y_ArtikelPreis& preis, Y_ExchangeItemClass& item, Daten daten) = 0;
  // All data are set by the function. An assignment leaves the amounts of the evaluation that is there; one of another
  // kind has none to leave, and the line would be free when it is priced in another way.
  template <class Auswertung>
  bool SetAuswertungAus(Y_ArtikelPreis& preis, const Y_ExchangeItem& item, Daten daten, auto setze) {
    return SetAuswertung<Auswertung>(preis, [&](Auswertung& neue) {
      if (daten == Daten::Alle) return setze(neue);
      const Y_Error bisher = m_error;
      if (!neue.CopyFrom(preis.GetAuswerteBasis()) && setze(neue)) return true;
      m_error = bisher;
      return neue.UpdateZuordnungsDaten(&item, m_error);
    });
  }

  bool ParseAuswertArt(const Y_ExchangeItemClass& item, Y_TechnikAuswertArt& art);
  bool SetMaterialAuswertung(Y_ArtikelPreis& preis, const Y_ExchangeItemClass& item, Daten daten,
                             const Y_MaterialListe* material);
  bool SetTechnikAuswertung(Y_ArtikelPreis& preis, const Y_ExchangeItemClass& item, Daten daten);
  bool SetTabellenAuswertung(Y_ArtikelPreis& preis, const Y_ExchangeItem& item, Daten daten);
  bool UpdateLangText(Y_PosTabEntryTextManager&& texte, Y_ArtikelPreis& preis, Y_ExchangeItem& item);
  // Without materials: of one that costs what the entry is bought for
  std::unique_ptr<IAuswerteBasis> CreateMaterialAuswertung(const Y_MaterialListe& material,
                                                           Y_MaterialPreis::Art ersatzArt);
};
