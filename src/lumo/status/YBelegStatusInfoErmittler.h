#pragma once
#include "lumo/status/YPosStatusInfoErmittlerBasis.h"

// The finders for a whole document. Each fills the caller's record.

class Y_BelegAuftragsUebergabeStatusInfoErmittler final : public Y_PosStatusInfoErmittlerBasis {
  Y_CLASS(Y_BelegAuftragsUebergabeStatusInfoErmittler)
  bool DoWork(IBeleg* beleg, Y_PositionsAuftragsUebergabeStatusInfo& info);

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  Y_PositionsAuftragsUebergabeStatusInfo* m_info = nullptr;
};

class Y_BelegHerkunftsStatusInfoErmittler final : public Y_PosStatusInfoErmittlerBasis {
  Y_CLASS(Y_BelegHerkunftsStatusInfoErmittler)
  bool DoWork(IBeleg* beleg, Y_PositionsHerkunftsStatusInfo& info);  // invalid without predecessors

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  Y_PositionsHerkunftsStatusInfo* m_info = nullptr;
};

class Y_BelegLieferStatusInfoErmittler final : public Y_PosStatusInfoErmittlerBasis {
  Y_CLASS(Y_BelegLieferStatusInfoErmittler)
  bool DoWork(IBeleg* beleg, Y_PositionsLieferStatusInfo& info);

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  int CountStueckeAusHauptAuftrag(const IBeleg& lieferschein) const;
  Y_PositionsLieferStatusInfo* m_info = nullptr;
  const Y_PosTab* m_teilAuftrag = nullptr;  // the order through which the walk is going
};

class Y_BelegGutschriftsUebergabeStatusInfoErmittler final : public Y_PosStatusInfoErmittlerBasis {
  Y_CLASS(Y_BelegGutschriftsUebergabeStatusInfoErmittler)
  bool DoWork(IBeleg* beleg, Y_PositionsGutschriftsUebergabeStatusInfo& info);

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  Y_PositionsGutschriftsUebergabeStatusInfo* m_info = nullptr;
  bool m_geteilt = false;  // one of them has positions of others, too
  Y_Currency m_rundung;    // of them all
};

class Y_BelegRechnungsUebergabeStatusInfoErmittler final : public Y_PosStatusInfoErmittlerBasis {
  Y_CLASS(Y_BelegRechnungsUebergabeStatusInfoErmittler)
  bool DoWork(IBeleg* beleg, Y_PositionsRechnungsUebergabeStatusInfo& info);

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  void Add(const IBeleg& rechnung);
  Y_PositionsRechnungsUebergabeStatusInfo* m_info = nullptr;
  bool m_geteilt = false;         // one of them has positions of others, too
  bool m_mitKetten = false;       // their partial and final invoices are counted
  bool m_hatEinbehalt = false;    // their final one asks for the security that the others hold back
  Y_Currency m_netto, m_rundung;  // of the visited invoices
};

class Y_BelegZahlungsStatusInfoErmittler final : public Y_PosStatusInfoErmittlerBasis {
  Y_CLASS(Y_BelegZahlungsStatusInfoErmittler)
  bool DoWork(IBeleg* beleg, Y_PositionsZahlungsStatusInfo& info);  // untouched unless it is a kind of invoice

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  Y_PositionsZahlungsStatusInfo* m_info = nullptr;
};

// Purchase and production differ in the record and in the service that the production module is asked by.
class Y_BelegBeschaffungsStatusInfoErmittler : public Y_PosStatusInfoErmittlerBasis {
 protected:
  bool Ermittle(IBeleg* beleg, Y_BeschaffungsStatusInfo& info, const Y_LStringW& service);
  bool m_geteilt = false;  // production makes it together with windows of another order

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  bool AddBeleg(const IBeleg& beleg, bool always);  // always: by its own counts if the module does not know it
  Y_BeschaffungsStatusInfo* m_info = nullptr;
  const IBeleg* m_quelle = nullptr;  // of the documents that are visited
  Y_LStringW m_service;
};
class Y_BelegBestellStatusInfoErmittler final : public Y_BelegBeschaffungsStatusInfoErmittler {
  Y_CLASS(Y_BelegBestellStatusInfoErmittler)
  bool DoWork(IBeleg* beleg, Y_PositionsBestellStatusInfo& info);
};
class Y_BelegProduktionsStatusInfoErmittler final : public Y_BelegBeschaffungsStatusInfoErmittler {
  Y_CLASS(Y_BelegProduktionsStatusInfoErmittler)
  bool DoWork(IBeleg* beleg, Y_PositionsProduktionsStatusInfo& info);
};
