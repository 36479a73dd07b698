#include "Session/StoredTemplate.h"

#include <gtest/gtest.h>

TEST (StoredTemplate, IsTheSameAfterARestart)
{
    const tarnik::TemplateRecord record { .key = "own:1",
                                          .name = "Tür",
                                          .tempo = 127.3,
                                          .trackCount = 1,
                                          .totalBars = 32,
                                          .sections = { { "intro", 8, 20.0 / 7, 1, true },
                                                        { "drop", 16, 200.0 / 3, 0, true },
                                                        { "outro", 8, 0.1 / 3, 2, false } } };

    EXPECT_EQ (readStoredTemplate (juce::JSON::parse (juce::JSON::toString (templateToJson (record)))), record);
}
