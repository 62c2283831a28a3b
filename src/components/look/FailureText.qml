import QtQuick
import Vyn

/// An `OutcomeText` for error messages.
OutcomeText {
    color: Theme.red
}
