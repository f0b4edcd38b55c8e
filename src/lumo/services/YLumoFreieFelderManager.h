#pragma once
#include "platform/trade/YFreieFelder.h"

// The free fields that the company has defined for its documents and for its processes. The host calls Init; until
// then there are none, and who asks for a whole set is told so.
class Y_LumoFreieFelderManager : public Y_FreieFelderManager {
  Y_CLASS(Y_LumoFreieFelderManager)
  bool Init(IWorkSpace* workSpace);  // asks the process administration for each set that is still missing

  const Y_FreieBoFeldDef* GetFreieFelderDefBeleg() const { return m_beleg.Get(); }
  const Y_FreieBoFeldDef& GetFreieFeldDefBelegIterator() const { return m_beleg.GetOrNone(); }
  const Y_FreieBoFeldDef& GetFreieFeldDefBelegConstIterator() const { return m_beleg.GetOrNone(); }
  int GetAnzahlFreieFelderBeleg() const { return m_beleg.felder.Anzahl(); }
  int GetAnzahlFreieFelderBelegOfType(const Y_AtFreiesFeldTyp& typ) const { return m_beleg.Count(typ); }
  Y_FreieFeldDefinition* GetFreieFeldDefBeleg(const Y_ID& kid) { return m_beleg.Find(kid); }
  Y_FreieFeldDefinition* GetFreieFeldDefBelegAt(int index) { return m_beleg.At(index); }

  const Y_FreieBoFeldDef* GetFreieFelderDefVorgang() const { return m_vorgang.Get(); }
  const Y_FreieBoFeldDef& GetFreieFeldDefVorgangIterator() const { return m_vorgang.GetOrNone(); }
  const Y_FreieBoFeldDef& GetFreieFeldDefVorgangConstIterator() const { return m_vorgang.GetOrNone(); }
  int GetAnzahlFreieFelderVorgang() const { return m_vorgang.felder.Anzahl(); }
  int GetAnzahlFreieFelderVorgangOfType(const Y_AtFreiesFeldTyp& typ) const { return m_vorgang.Count(typ); }
  Y_FreieFeldDefinition* GetFreieFeldDefVorgang(const Y_ID& kid) { return m_vorgang.Find(kid); }
  Y_FreieFeldDefinition* GetFreieFeldDefVorgangAt(int index) { return m_vorgang.At(index); }

 private:
  struct Definitions {
    Y_FreieBoFeldDef felder;
    bool loaded = false;
    bool Load(IWorkSpace* workSpace, const Y_LStringW& service, const Y_LStringW& name);
    const Y_FreieBoFeldDef* Get() const;
    const Y_FreieBoFeldDef& GetOrNone() const;
    int Count(const Y_AtFreiesFeldTyp& typ) const;
    Y_FreieFeldDefinition* Find(const Y_ID& kid);
    Y_FreieFeldDefinition* At(int index);
  };
  Definitions m_beleg, m_vorgang;
};
Y_LumoFreieFelderManager& YGetLumoFreieFelderManager();
// Takes over what the host answered. What was set before its first answer stays; later only a reload asks it, and that
// wants the host's values in place of all others.
void YTakeFreieFelder(Y_FreieBoFelder& felder, bool& loaded, Y_FreieBoFelder antwort);
