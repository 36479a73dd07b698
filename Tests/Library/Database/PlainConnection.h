#pragma once

#include "Database/QvxStatement.h"

#include <gtest/gtest.h>

/** A connection without any of the library's own care, for files as an older or a foreign program leaves them. */
class PlainConnection
{
public:
    explicit PlainConnection (const juce::File& file)
    {
        sqlite3_open (file.getFullPathName().toRawUTF8(), &handle);
        run ("PRAGMA synchronous=OFF");
    }

    ~PlainConnection() { sqlite3_close (handle); }

    void run (const char* script)
    {
        EXPECT_EQ (sqlite3_exec (handle, script, nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg (handle);
    }

    /** All rows of a query, their columns joined by "|" and the rows by a blank. */
    juce::String rows (const char* query)
    {
        juce::StringArray lines;
        const auto statement = prepareStatement (handle, query);
        while (nextRow (statement))
        {
            juce::StringArray columns;
            for (int column = 0; column < sqlite3_column_count (statement.get()); ++column)
                columns.add (columnText (statement, column));
            lines.add (columns.joinIntoString ("|"));
        }
        return lines.joinIntoString (" ");
    }

    sqlite3* handle = nullptr;

private:
    JUCE_DECLARE_NON_COPYABLE (PlainConnection)
};
