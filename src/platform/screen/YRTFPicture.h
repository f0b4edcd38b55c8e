#pragma once
#include "platform/screen/YPicture.h"
#include "platform/fwd.h"

struct Y_RTFPicture {                                  // a picture in a rich text
  Y_Pixmap pixmap;                                     // JPEG or PNG
  Y_Size   size;                                       // as shown
};
