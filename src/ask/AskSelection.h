#pragma once

#include "Task.h"

#include <QStringList>

class AppStateViewModel;

/// Opens the panel for a question about these files, or about the text that is selected in any program.
/// Errors appear as notifications, because the person is using another program.
Task<> askAboutSelection(AppStateViewModel& model, QStringList files);
