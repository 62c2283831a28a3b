#include "InputFixes.h"

#include "AccessibleItem.h"
#include "AccessibleNameChanges.h"
#include "AccessiblePasswordField.h"
#include "AccessibleTextField.h"
#include "DigitShortcuts.h"
#include "DoubleClicks.h"
#include "MisplacedClicks.h"
#include "SelectionPaste.h"
#include "StackedPopups.h"
#include "UncommittedText.h"

void installInputFixes(const InputFixes& fixes) {
    announceOnlyChangedNames();
    correctItemsForScreenReaders();
    // Qt first asks the factory that was installed last. The one for passwords has to see every field,
    // because a field can start to hide its text later.
    exposeFieldTextToScreenReaders();
    hidePasswordsFromScreenReaders();

    // The following functions install event filters. Qt first calls the filter that was installed last.
    // The filter for stacked popups has to be called last: it delivers events itself, and the other filters
    // would miss them.
    scrollStackedPopups();
    // The second click of a double click may only reach what the first one has reached. So this filter must
    // not see presses that `ignoreMisplacedClicks` ignores.
    keepDoubleClicksOnOneTarget();
    if (fixes.ignoresMisplacedClicks)
        ignoreMisplacedClicks();
    commitTextBeforeClicks();
    matchDigitShortcutsWithoutShift();
    // The filter for pasting delays clicks and sends them again. The other filters should only see the
    // repeated clicks.
    delayPasteUntilFocused();
}
