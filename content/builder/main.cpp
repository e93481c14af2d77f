// content_builder --source FOLDER --out FOLDER: makes every asset of the game from the tables.
#include "Item.h"
#include "Output.h"

int main()
{
    return 0;
}
