#pragma once
#include "lumo/status/YPosStatusInfoErmittlerBasis.h"

// The finders for positions of one document. Each position gets a record under its id, an invalid one if the question
// does not apply to it. A record that the map holds already stays; a failure does not keep the others from theirs.
template <class Info>
class Y_PosStatusInfoErmittlerT : public Y_PosStatusInfoErmittlerBasis {
 public:
  using Infos = std::map<Y_ID, Info>;
  bool DoWork(const Y_PositionsListe& positionen, Infos& infos);
  bool DoWork(IPositionEntry* position, Info& info);  // false: the record is untouched

 protected:
  virtual bool Begin() { return true; }
  virtual Info CreateInfo() const { return Info(); }
  virtual bool IsSelected(const IPositionEntry& position) const;
  virtual bool Follow(IPositionEntry& position) = 0;  // fills m_info
  virtual bool Finish(Infos&) { return true; }

  // Adds the positions of the document that came from the followed one.
  bool VisitBeleg(IBeleg& beleg) override;
  // Follows each of them for the time of one step, until a step answers false.
  bool ForEachUebernommene(IBeleg& beleg, const std::function<bool(IPositionEntry&)>& step);

  Info m_info;
  const IPositionEntry* m_followed = nullptr;
  std::unordered_map<const IBeleg*, Y_HerkunftsIndex> m_indexes;
};

class Y_PosAuftragsUebergabeStatusInfoErmittler final
    : public Y_PosStatusInfoErmittlerT<Y_PositionsAuftragsUebergabeStatusInfo> {
  Y_CLASS(Y_PosAuftragsUebergabeStatusInfoErmittler)

 private:
  Y_PositionsAuftragsUebergabeStatusInfo CreateInfo() const override;
  bool Follow(IPositionEntry&) override { return VisitAuftragsNachfolger(); }
};

class Y_PosLieferStatusInfoErmittler final : public Y_PosStatusInfoErmittlerT<Y_PositionsLieferStatusInfo> {
  Y_CLASS(Y_PosLieferStatusInfoErmittler)

 private:
  bool Follow(IPositionEntry&) override { return VisitLieferNachfolger(); }
  bool VisitBeleg(IBeleg& beleg) override;
};

class Y_PosGutschriftsUebergabeStatusInfoErmittler final
    : public Y_PosStatusInfoErmittlerT<Y_PositionsGutschriftsUebergabeStatusInfo> {
  Y_CLASS(Y_PosGutschriftsUebergabeStatusInfoErmittler)

 private:
  bool Follow(IPositionEntry& position) override;
};

class Y_PosRechnungsUebergabeStatusInfoErmittler final
    : public Y_PosStatusInfoErmittlerT<Y_PositionsRechnungsUebergabeStatusInfo> {
  Y_CLASS(Y_PosRechnungsUebergabeStatusInfoErmittler)

 private:
  bool Begin() override;
  bool Follow(IPositionEntry&) override { return VisitRechnungsNachfolger(); }
  bool VisitBeleg(IBeleg& beleg) override;
  bool VisitAbschlagsZahlung(Y_AbschlagsZahlung* beleg) override;

  struct Abschlag {
    const Y_AbzTab* Table;
    Y_HerkunftsIndex Index;
  };
  std::unordered_map<const IBeleg*, Abschlag> m_abschlaege;
};

class Y_PosHerkunftsStatusInfoErmittler final : public Y_PosStatusInfoErmittlerT<Y_PositionsHerkunftsStatusInfo> {
  Y_CLASS(Y_PosHerkunftsStatusInfoErmittler)

 private:
  bool IsSelected(const IPositionEntry& position) const override;
  bool Follow(IPositionEntry& position) override;
  bool VisitBeleg(IBeleg& beleg) override;
  bool VisitLeistungsVerzeichnis(Y_LeistungsVerzeichnis* beleg) override;
};

// Every position shows the share of its document that is paid. False for a document that is no kind of invoice.
class Y_PosZahlungsStatusInfoErmittler final : public Y_PosStatusInfoErmittlerT<Y_PositionsZahlungsStatusInfo> {
  Y_CLASS(Y_PosZahlungsStatusInfoErmittler)
  using Y_PosStatusInfoErmittlerT::DoWork;
  bool DoWork(IPositionEntry* position, Y_ZahlungProzessInfo& info);

 private:
  bool Begin() override;
  bool Follow(IPositionEntry& position) override;
  bool VisitBeleg(IBeleg&) override { return true; }
  Y_ZahlungProzessInfo m_zahlung;
};

// The pieces that an order buys or makes itself, beside those that it has given to production orders
int YCountSelbstBeschaffte(const IPositionEntry& position, bool nurUebernommene = false);

// Purchase and production: the production module is asked once for each document, after all positions are followed.
template <class Info>
class Y_PosBeschaffungsStatusInfoErmittler : public Y_PosStatusInfoErmittlerT<Info> {
 protected:
  explicit Y_PosBeschaffungsStatusInfoErmittler(const Y_LStringW& service) : m_service(service) {}

 private:
  struct Frage {
    Y_ID record;  // the examined position
    const IPositionEntry* position;
    int stueck;
  };
  bool Follow(IPositionEntry& position) override;
  bool VisitBeleg(IBeleg& beleg) override;
  bool Finish(std::map<Y_ID, Info>& infos) override;
  bool AddPosition(const IPositionEntry& position, int stueck);
  bool ErmittleStatusInfosFuerBeleg(const IBeleg& beleg, std::span<const Frage> fragen, std::map<Y_ID, Info>& infos);
  Y_LStringW m_service;
  std::vector<std::pair<const IBeleg*, std::vector<Frage>>> m_fragen;
};
class Y_PosBestellStatusInfoErmittler final
    : public Y_PosBeschaffungsStatusInfoErmittler<Y_PositionsBestellStatusInfo> {
  Y_CLASS(Y_PosBestellStatusInfoErmittler)
  Y_PosBestellStatusInfoErmittler() : Y_PosBeschaffungsStatusInfoErmittler(L"$get_pos_bestell_info") {}
};
class Y_PosProduktionsStatusInfoErmittler final
    : public Y_PosBeschaffungsStatusInfoErmittler<Y_PositionsProduktionsStatusInfo> {
  Y_CLASS(Y_PosProduktionsStatusInfoErmittler)
  Y_PosProduktionsStatusInfoErmittler() : Y_PosBeschaffungsStatusInfoErmittler(L"$get_pos_produktions_info") {}
};

// The same for the entries of a bill of quantities; one without a status gets no record.
class Y_LvPosUebergabeStatusInfoErmittler final : public Y_PosStatusInfoErmittlerBasis {
  Y_CLASS(Y_LvPosUebergabeStatusInfoErmittler)
  bool DoWork(const Y_LvTabEntryListe& entries, std::map<Y_ID, Y_PositionsAuftragsUebergabeStatusInfo>& infos);
  bool DoWorkForLvTab(ILvTabEntry* entry, Y_PositionsAuftragsUebergabeStatusInfo& info);

 private:
  struct Nachfolger;  // the entries of the documents that follow, each looked through once
  bool Follow(const ILvTabEntry& entry, Y_PositionsAuftragsUebergabeStatusInfo& info, Nachfolger& bekannte);
};
