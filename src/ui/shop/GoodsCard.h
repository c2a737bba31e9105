// What stands for sale, and the card on which a shop shows it.
#pragma once

#include <array>

#include "foundation/Phrase.h"
#include "widgets/Dialog.h"

inline constexpr Color kCardNote{20, 60, 120};  // of the small print on a card

struct Offer {
    int train = 0;  // type: the train itself, or the one that the part belongs to
    int part = 0;
    std::string picture;  // frame, of what is neither
    std::string name, price;
    std::function<void()> buy;  // none: not to be had
    bool golden = false;
    std::string stock{};   // how many are left, beside the name
    std::string note{};    // above the price
    bool soldOut = false;  // stamped on it
    int building = 0;      // of the zone, whose drawing this is
    bool blank = false;    // only keeps its place
    float priceRoom = 138;

    /// Nothing for the other kinds of award.
    static Offer ofTrainOrPart(int bagType, int item);
    /// The first thing of an award group.
    void take(int awardGroup);
    void takePart(int type);
    std::string trainName() const;
};

class GoodsCard : public BoardCell<Offer> {
 public:
    /// Its texts. Without `counts`, the player's parts aren't counted.
    struct Words {
        Phrase<> buy, hint{}, empty{};
        std::array<Phrase<'d'>, 4> counts{};  // of heads, bodies, engines and drawings
    };
    /// `sheet` tells about the train or building of a touched card.
    GoodsCard(const Words& words, Popup* sheet) : words_(words), sheet_(sheet) {}
    void show(int, const Offer* offer) override;

 private:
    void showSheet(const Offer& offer);
    void showPart(const Offer& offer);

    Words words_;
    Popup* sheet_;
};
