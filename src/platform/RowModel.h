#pragma once

#include <QAbstractListModel>
#include <boost/describe.hpp>

/// A list for views whose rows are described records with an identity. A new list changes only the rows that
/// differ: rows come, go, move and change one by one, so that a view keeps its place and its delegates.
///     struct Row { QString id; QString title; };
///     BOOST_DESCRIBE_STRUCT(Row, (), (id, title))
///     RowModel<Row, &Row::id> rows;
/// Each field is a role of the same name.
template <class Row, auto identity>
class RowModel;
