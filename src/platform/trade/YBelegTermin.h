#pragma once
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YTermin.h"

#define Y_BELEG_TERMINE(K) \
  K(NachfassTermin) K(LieferTermin) K(FertigungsBeginn) K(MontageTermin) K(AufmassTermin) K(VerkaufsPreisTermin) \
  K(GueltigkeitsTermin) K(GlasLieferTermin) K(RolladenLieferTermin) K(UserTermin) K(KapaLieferTermin) \
  K(KapaFertigungsBeginn) K(MawiGlasLieferTermin) K(MawiRolladenLieferTermin) K(MoplaMontageTermin)
#define Y_TERMIN_ID(Kind) Kind,
#define Y_TERMIN_TEST(Kind) bool Is##Kind() const;
#define Y_TERMIN_LIST(Kind) /* present and set; unset when absent; replaces or appends */ \
  bool Contains##Kind() const; \
  Y_Termin Get##Kind() const; \
  void Set##Kind(const Y_Termin& termin);
#define Y_TERMIN_CREATE(Kind) static Y_BelegTermin Create##Kind();

enum class AT_BelegTermin : std::uint8_t { Y_BELEG_TERMINE(Y_TERMIN_ID) };
// One date of a document, by its kind.
class Y_BelegTermin : public Y_Termin {
  Y_RECORD(Y_BelegTermin)
  explicit Y_BelegTermin(AT_BelegTermin kind = AT_BelegTermin::UserTermin, const Y_Termin& termin = {});
  AT_BelegTermin GetKind() const { return m_kind; }
  bool HasToKeepAtReset() const;  // false for the last five kinds, which planning modules set
  static AT_BelegTermin GetKidNachfassTermin() { return AT_BelegTermin::NachfassTermin; }
  Y_BELEG_TERMINE(Y_TERMIN_TEST)

 private:
  AT_BelegTermin m_kind;
};
class Y_BelegTerminListe : public Y_ObjArray<Y_BelegTermin> {  // in the order added: documents and exports keep it
 public:
  Y_BELEG_TERMINE(Y_TERMIN_LIST)
  bool RemoveBelegTermin(AT_BelegTermin kind);  // false: none there
  // A sequence: each date is named after its kind, "y_liefertermin". Unknown names are read as UserTermin.
  Y_EXCHANGE_OPS

 private:
  Y_Termin GetBelegTermin(AT_BelegTermin kind) const;
  void SetBelegTermin(AT_BelegTermin kind, const Y_Termin& termin);
};
struct Y_BelegTerminFactory {
  Y_BELEG_TERMINE(Y_TERMIN_CREATE)
  static Y_BelegTermin CreateVerkaufsPreisTermin(const Y_Date& datum);
};
