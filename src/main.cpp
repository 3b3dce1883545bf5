// ostrel: the program in a window.
#include "program/desktop.h"

int main(int count, char** words) {
    return ostrel::RunOnDesktop(count, words, "ostrel");
}
