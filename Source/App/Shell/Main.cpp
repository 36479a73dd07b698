#include "Shell/QuorvexApplication.h"

START_JUCE_APPLICATION (QuorvexApplication)
