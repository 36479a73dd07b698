#pragma once

#include <JuceHeader.h>
#include <sqlite3.h>

void finalizeStatement (sqlite3_stmt* statement);

struct StatementFinalizer
{
    void operator() (sqlite3_stmt* statement) const { finalizeStatement (statement); }
};

/** One prepared SQL statement. It ends with its scope, and none may be left when a table is dropped or changed. */
using QvxStatement = std::unique_ptr<sqlite3_stmt, StatementFinalizer>;

/** Null when the connection is closed or the SQL doesn't fit the file. */
QvxStatement prepareStatement (sqlite3* connection, const char* sql);

/** Binds one value to ?1, ?2 and so on. Texts are copied. */
bool bindValue (const QvxStatement& statement, int position, int value);
bool bindValue (const QvxStatement& statement, int position, juce::int64 value);
bool bindValue (const QvxStatement& statement, int position, double value);
bool bindValue (const QvxStatement& statement, int position, const juce::String& value);

/** Reads the next row. */
bool nextRow (const QvxStatement& statement);

/** Columns of the row just read; NULL reads as 0 or an empty text. */
juce::int64 columnInteger (const QvxStatement& statement, int column);
double columnNumber (const QvxStatement& statement, int column);
juce::String columnText (const QvxStatement& statement, int column);

/** Prepares a statement and binds its values in order. */
template <typename... Values>
QvxStatement prepareStatement (sqlite3* connection, const char* sql, const Values&... values)
{
    auto statement = prepareStatement (connection, sql);
    int position = 0;
    if (statement != nullptr && ! (bindValue (statement, ++position, values) && ...))
        statement.reset();

    return statement;
}

/** Runs a statement that gives no rows. */
template <typename... Values>
bool runStatement (sqlite3* connection, const char* sql, const Values&... values)
{
    const auto statement = prepareStatement (connection, sql, values...);
    return statement != nullptr && sqlite3_step (statement.get()) == SQLITE_DONE;
}

/** The only number that a query asks for; nothing without a row. */
template <typename... Values>
std::optional<juce::int64> queryInteger (sqlite3* connection, const char* sql, const Values&... values)
{
    const auto statement = prepareStatement (connection, sql, values...);
    return nextRow (statement) ? std::optional (columnInteger (statement, 0)) : std::nullopt;
}

/** The only text that a query asks for; empty without a row. */
template <typename... Values>
juce::String queryText (sqlite3* connection, const char* sql, const Values&... values)
{
    const auto statement = prepareStatement (connection, sql, values...);
    return nextRow (statement) ? columnText (statement, 0) : juce::String();
}
