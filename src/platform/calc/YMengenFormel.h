#pragma once
#include "platform/appfw/YFormel.h"
#include "platform/calc/YBerModus.h"
#include "platform/fwd.h"

// A quantity over calculation modes: "A1" to "A9" and "B" with digits. It takes each mode in the base unit of its unit
// and does not round.
class Y_MengenFormel : public Y_Formel {
  Y_CLASS(Y_MengenFormel)
  using Y_Formel::Y_Formel;
  Y_BerModus* begin() {              // the modes used, each once, in formula order;
    if (m_modi.empty()) MakeModi();  // the caller fills them before Evaluate
    return m_modi.data();
  }
  Y_BerModus* end() { return begin() + m_modi.size(); }

 protected:
  NameTest GetVariablenTest() const override;
  bool FillVariable(int index, double& value) const override;
  void VariablenChanged() override { m_modi.clear(); }

 private:
  void MakeModi();

  Y_BerModiList m_modi;  // none until somebody asks for them
};

class Y_MassFormel {  // the formula of one dimension of an accessory
 public:
  Y_MassFormel(const Y_LStringW& className, const Y_LStringW& formel) : m_className(className), m_formel(formel) {}
  const Y_LStringW& GetClassName() const { return m_className; }
  const Y_LStringW& GetMassFormelAsString() const { return m_formel; }

 private:
  Y_LStringW m_className, m_formel;
};
class Y_MassFormelListe {
 public:
  // The sequence "massformelliste" of the class item: elements named by the dimension's class, each with a "formel".
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr);
  const Y_MassFormel* pFindClassName(const Y_LStringW& className) const;  // ignores case

 private:
  Y_ObjArray<Y_MassFormel> m_formeln;
};

// Their names alone are used: they mark the elements of "artikeldimliste".
struct Y_ArtikelDimAnzahl {
  Y_CLASSNAME(Y_ArtikelDimAnzahl)
};
struct Y_ArtikelDimBreite {
  Y_CLASSNAME(Y_ArtikelDimBreite)
};
struct Y_ArtikelDimHoehe {
  Y_CLASSNAME(Y_ArtikelDimHoehe)
};
struct Y_ArtikelDimTiefe {
  Y_CLASSNAME(Y_ArtikelDimTiefe)
};
