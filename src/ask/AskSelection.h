#pragma once

#include "Task.h"

#include <QStringList>

class AppStateViewModel;

/// Begins a question about these files, or about the text that is selected in any program's window. Whoever
/// asked for it is outside of our windows: a notification tells why nothing begins.
Task<> askAboutSelection(AppStateViewModel& model, QStringList files);
