#include "lumo/postab/YLumoHelper.h"

#include "platform/appfw/YUcServer.h"

IWorkSpace* Y_LumoHelper::GetDefaultWorkSpace() {
  const Y_UseCase* const useCase = YGetUcServer().GetUseCase(L"Y_Uc_Lumo_Bp");
  return useCase ? useCase->GetWorkSpace() : nullptr;
}
