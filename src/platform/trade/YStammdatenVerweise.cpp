// Where schemes point to master data of companies and regions. Apart from the schemes, so that a program that only
// computes money does not link those as well.
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YMWSTSystem.h"
#include "platform/trade/YStammdaten.h"

const IRegionalschema* Y_MWSTSystem::GetRegionalSchema() const {
  return YGetRegionalschemaServer().GetEntry(m_regionalSchema.ToKid());
}
const IKostenStelle* Y_FertZuschlag::GetKostenStelle() const {
  return YGetKostenStellenServer().GetEntry(m_IdKostenStelle);
}
