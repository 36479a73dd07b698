#include "Logic/PropertyList.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (PropertyList, IsWrittenInItsBinaryForm)
{
    using Array = PropertyValue::Array;
    using Dictionary = PropertyValue::Dictionary;

    const auto bytes = writePropertyList ({ Dictionary { { "a", { 44100 } },
                                                         { "b", { Dictionary { { "a", { true } } } } },
                                                         { "a text of 16 let", { Array { { 2.0 }, { "a" } } } } } });

    std::string digits;
    for (const auto byte : bytes)
    {
        digits += "0123456789abcdef"[byte >> 4 & 15];
        digits += "0123456789abcdef"[byte & 15];
    }
    EXPECT_EQ (digits,
               "62706c6973743030d3010203040507516151625f1010612074657874206f66203136206c657411ac"
               "44d1010609a20801234000000000000000080f111326292c2d300000000000000101000000000000"
               "000900000000000000000000000000000039");
}
