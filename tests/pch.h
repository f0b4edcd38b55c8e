// Precompiled for every test.
#pragma once
#include "../src/pch.h"
#include <gtest/gtest.h>
#include "support/Print.h"
