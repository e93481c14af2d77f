// The game's shared helpers, one group a file: PLUtilTime.cpp, ..Random.cpp, ..Paths.cpp, ..Text.cpp,
// ..Screen.cpp, ..Catalogue.cpp.
#pragma once

#include "PLTypes.h"
#include "engine/Geometry.h"
#include "engine/Object.h"

#include <cstdint>
#include <ctime>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

class Label;
class Node;
class Particles;
class PLVGGameConstants;
class Sprite;
class Texture;
class VGObject;
class VGProduct;
class WTArray;
class WTMap;

class PLUtil {
public:
    // Time: seconds, measured against the game's clock
    static std::int64_t getRemainingTime(std::int64_t start, std::int64_t duration);
    static float getPercentComplete(std::int64_t start, std::int64_t duration);   // at most 100, whole percents
    static std::tm getLocalDate(std::int64_t time);
    static bool isSameDay(std::int64_t time);
    static std::int64_t getTimestampFromTimeString(const std::string& text);
    static std::string getDigitalFormattedTime(std::int64_t seconds);
    static std::string getSingleLetterColonFormattedTime(std::int64_t seconds);
    static std::string getSingleLetterFormattedTime(std::int64_t seconds);
    static std::string getFormattedEventTimeForMainUI(std::int64_t seconds);
    static std::string getFormattedEventTime(std::int64_t seconds);
    static std::string getFormattedTime(std::int64_t seconds);
    static std::string getTimeInSentence(std::int64_t seconds);     // the same for a text that may break anywhere else
    static std::string strictformatTime(std::int64_t seconds);
    static std::string getMonthName(int month);
    static std::string getTimeFromUTC(std::int64_t time);
    static std::string getUTCFormatedTime(std::int64_t time);
    static std::string getTimeFromUTCForEvent(std::int64_t time);
    static std::string getFormatedDate(std::int64_t time);
    // What ends a timer at once: the share of the full price that is still open, rounded up, exactly.
    static int getSpeedUpCost(int fullCost, std::int64_t remaining, std::int64_t total);

    // Chance
    static int getRandomNumberInRange(int lo, int hi, int modulus);
    static float getRandomNumberInRange(float a, float b);
    static void shuffleArray(WTArray* array);
    static std::string getByProbability(const WTMap* map, double total, bool uniform = false);
    static std::string getByProbability(const WTMap* map);

    // Language and resource paths
    static WTMap* changeCurrentLanguageWith(int language);          // null: the old language stays
    static int getLanguageCode(int engineLanguage);
    static std::string getLanguageFlagPath();
    static bool isFrench();                                         // has its own way to write dates, units and prices
    // Of a map from language code to text: the player's language, else English, else nothing.
    static std::string getTextInPlayersLanguage(const WTMap* texts);
    static std::string getLocalizedStringForReskin(const std::string& key);
    static std::string getResourcePath(const std::string& folder, const std::string& file);
    static std::string getResourceFolderPath(VGObject* object, int type);
    static std::string getResourceFolderPath(const std::string& key, int type);
    static std::string getResource(VGObject* object, const std::string& name);
    static std::string getThumnailImagePath(const std::string& key);
    // Of a good or a currency
    static std::string getLargePicture(const std::string& key);
    static std::string getInfoPicture(const std::string& key);
    // For names that come from a server and become one of a file or a setting: letters, digits, ".", "_" and "-".
    static bool isPlainName(const std::string& name);
    // The catalogue keys in a server's list; what does not look like one is left out.
    static std::vector<std::string> readItemKeys(const WTArray* keys);
    // A data file in the folder of a catalogue item; an empty map when there is none or it cannot be read.
    static Ref<WTMap> readDataFile(const std::string& itemKey, const std::string& file);
    static std::string getJsonSuffixByLevel(int level);
    static std::string getNPCJsonSuffixByLevel(int level);
    static std::string getFileNameFromPath(const std::string& path);
    static std::string decodeEncodedFileAtPath(const std::string& path);

    // Text
    static std::string base64_encode(const unsigned char* bytes, std::size_t length);
    static std::string base64_decode(std::string_view text);
    static std::string handleSQLInjection(const std::string& text);
    static std::string makeLower(std::string text);
    static std::string replaceCharacters(std::string text, const std::string& from, const std::string& to);
    static std::string getChoppedStringByString(const std::string& text, const std::string& separator);
    static bool isBotUser(const std::string& userId);
    static bool isGuestLogin() { return true; }
    static std::string getPLUIObjectType(int kind);
    static std::string getEventIdForTutorial(int step);

    // Screen
    static void calculateScalingFactors();
    static float getScaleFactor();
    static float getScaleFactorX();
    static float getScaleFactorY();
    static void fullScreenResolution(Node* node);
    static void exactFitResolution(Node* node);
    // Small screens stretch the whole window. This takes the stretch back from what must be round.
    static void keepRound(Node* node);
    // Fills the screen with a picture of the design's shape: what the screen has no room for is cut off, nothing is distorted.
    static void coverScreen(Sprite* picture);
    // The same for a picture that is anchored in its middle and has things on it: it hangs out over the screen instead.
    static void coverScreenWhole(Node* picture);
    static void setMainLayerScale(Node* layer);
    // Whether any of the node's own box, widened by the margin, lies in the window: what moves far away need not be drawn.
    static bool isOnScreen(const Node* node, float margin = 0);
    static bool isTablet();
    static void setVisible(std::initializer_list<Node*> nodes, bool visible);
    // White letters get the outline of the kit's "white", for they stand on colour; darker ones have none.
    static void colorLetters(Label* label, Color3 color = WHITE);
    // Shows a picture as large as the box allows; the sprite's own size is that of its picture.
    static void setPictureWithin(Sprite* sprite, const std::string& file, Size box);
    static void setPictureWithin(Sprite* sprite, Texture* picture, Size box);
    // Makes the line through an old price or amount as long as its text: one that lies within the label, or one beside it.
    static void strikeOut(const Label* text);
    static void strikeOut(const Label* text, Node* line);
    // How much of its trough the fill of a bar covers; its margin at the left counts at the right too.
    static void fillBar(Node* fill, double amount, double whole);
    // The same for a bar of three pieces, whose ends are round.
    static void fillPiecedBar(Node* start, Node* middle, Node* end, float percent);
    // Sets the size that the label wishes, for texts of one line. A label shows its whole text without it.
    static void adjustLabelFontSize(Label* label, int minimumSize, int startSize);
    static void applyGrayScaleEffectOnSprite(Sprite* sprite);
    static Particles* getConfettiEffectR(const std::string& file, Point point, bool autoRemove);
    static GridPoint convertLayerPointToGridPoint(Point point);
    static int getSequenceId(std::string_view name, const std::vector<std::pair<std::string, int>>& sequences);

    // Catalogue, prices, collections
    static PLVGGameConstants* getGameConstants();
    static std::string getAnimalKeyForAnimalType(int type);
    static int getBuyCurrencyType(VGProduct* product);
    static int getSellCurrencyType(VGProduct* product);
    static int getBuyPrice(VGProduct* product);       // the catalogue's, in its currency
    // What every purchase reports: the price by its currency, and the thing's key under a name of its own.
    static void addPriceToLog(WTMap* info, VGProduct* product, const char* keyName);
    static std::string getUserSpendingBehaviour(int amount);
    static int getIncrementalCostForItem(const std::string& key, int count, int premiumType);
    static void addAccordingToDisplayOrder(WTArray* array, VGProduct* product);
    static WTArray* reorderArrayAccordingToDisplayOrderR(const WTArray* array);
    static WTArray* getSortedVgProductsByLevelR(const WTArray* array);
    static WTArray* getUnlockedProductsTillLevelR(int level, const std::string& json);
    // The same of the goods' store; each digit is one of its categories.
    static WTArray* getUnlockedGoodsTillLevelR(int level, std::string_view categories);
    static bool doVersionExistsBetween(float version, float minimum, float maximum);
    static void mergeWTArrays(WTArray* destination, const WTArray* source);
    static WTMap* cloneMap(const WTMap* map);
    static void sortArrayOfStringValues(WTArray* array);
    static float roundUp(float value);
    // Coins, gems, experience, and whatever else is counted in thousands, as the player's language writes it: "3,600", "3 600".
    static std::string getAmountText(std::int64_t amount);
    // A price in dollars as the player's language writes it: "$9.99", "9,99 $"; the number alone stands in texts that name the currency.
    static std::string getDollarText(float price);
    static std::string getPriceNumber(float price);
    static std::string getPercentSign();                            // what follows the number: "25%", "25 %"
    static double getSalePrice(double price, double percent);
    // What factors and percents make of an amount, cut to a whole one: 18 x 1.2 x 5 are 108, though the double lies just below.
    static int getWholeAmount(double amount);
    static int getInAppBonusAmount(int amount, int percent);
};
