#pragma once
#include "platform/core/YAnswerScope.h"
#include "platform/core/YKidFactory.h"

// Is a master record gone? One that cannot be read for the moment may still be there, and its id stays.
template <class Server>
bool YIsSatzWeg(const Server& server, const Y_ID& kid) {
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  return !server.GetEntry(kid) && answers.AreComplete();
}
template <class Server>
Y_ID YKidOderKeine(const Server& server, const Y_ID& kid) {
  return YIsSatzWeg(server, kid) ? Y_KidFactory::GetKidKeinenEintrag() : kid;
}
