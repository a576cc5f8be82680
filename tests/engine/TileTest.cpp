/*
 * Pictures are packed into shared atlas pages and decoded ahead by workers, and both are watched
 * here from outside. The gate mayEnd holds workers inside their decoding, so that a case can look
 * at what happens meanwhile; letWorkersGo opens it and waits until they are through. Page counts
 * are compared with the count at the start, since the one atlas may already hold other tiles.
 */
#include "engine/draw/Tile.h"

#include <atomic>
#include <random>

#include "engine/Sprite.h"
#include "engine/core/Clock.h"
#include "engine/work/Ahead.h"
#include "tests/support/Stage.h"

namespace {

struct TileTest : StageTest {
    TileTest() { Tile::isPreparingAhead = true; }
    ~TileTest() override {
        // Workers held at the gate use mayEnd and decoded, so they have to finish before these
        // members are destroyed.
        letWorkersGo();
        Tile::isPreparingAhead = false;
        Clock::giveBack();
    }

    // Its worker is kept waiting.
    Ref<Picture> slowPicture() {
        return make<Picture>(8, 8, [this] { return mayEnd.wait(false), ++decoded, Image(8, 8); });
    }
    void letWorkersGo() {
        // The value is set before the notice, or a woken worker would find the gate still shut and
        // sleep on. Waiting for the workers comes last, as it could not end while they are held.
        mayEnd = true;
        mayEnd.notify_all();
        AheadWork::finishAll();
    }

    std::atomic<bool> mayEnd = false;
    std::atomic<int> decoded = 0;
};

TEST_F(TileTest, aFewPicturesDontKeepManyPagesAndAreDrawnFromWhereTheyHaveMoved) {
    Tile::isPreparingAhead = false;
    const int pagesBefore = Atlas::instance().pageCount();
    std::vector<Ref<Picture>> pictures;
    for (int i = 0; i < 120; ++i) pictures.push_back(make<Picture>(380, 380, [] { return Image(); }));
    ASSERT_GE(Atlas::instance().pageCount(), 12);
    // This keeps the 15th, the 30th and so on up to the 120th: 8 of 120.
    std::erase_if(pictures, [i = 0](const Ref<Picture>&) mutable { return ++i % 15 != 0; });
    const auto part = make<Picture>(pictures.back(), Rect{10, 20, 30, 40});

    for (int second = 0; second < 30; ++second) Tile::gather();
    EXPECT_LE(Atlas::instance().pageCount(), pagesBefore + 1);

    Canvas canvas;
    canvas.clear({0, 0, 100, 100});
    canvas.picture(*part, {0, 0, 30, 40}, {});
    const Tile& tile = *part->patch().tile;
    // The part begins at (10, 20) in its picture and is 40 high. Its first corner lies at the left
    // edge, 10, and at the far edge in v, 20 + 40 = 60, counted from where the tile lies after
    // gathering.
    EXPECT_FLOAT_EQ(canvas.vertices().at(0).u * tile.texture().width(), tile.x() + 10);
    EXPECT_FLOAT_EQ(canvas.vertices().at(0).v * tile.texture().height(), tile.y() + 60);
}

TEST_F(TileTest, aFadeRestsInTheDarkForTheWorkersButNotInMadeUpTimeOrForEver) {
    struct Case {
        const char* name;
        bool isMadeUp;
        double wait;
        bool rests;
    };
    for (const auto& [name, isMadeUp, wait, rests] : {Case{"real time", false, 0.5, true},
                                                      {"too long", false, 1.5, false},
                                                      {"made up", true, 0.25, false}}) {
        // The made-up case comes last, because the clock is given back in the destructor and not
        // in the loop.
        if (isMadeUp) Clock::takeOver();
        mayEnd = false;
        director.run(make<Node>());
        director.run(make<Sprite>(slowPicture()), 0.2);
        pass(wait);
        Canvas canvas;
        director.draw(canvas);
        EXPECT_EQ(director.isTransiting(), rests) << name;
        EXPECT_EQ(canvas.tiles().at(0) == Patch::white().tile, rests) << name << ": nothing but the dark";
        letWorkersGo();
        pass(0.15);
        EXPECT_FALSE(director.isTransiting()) << name;
    }
}

TEST_F(TileTest, whatIsDroppedBeforeItsTurnIsNotDecodedAndWhatIsNeededJumpsTheQueue) {
    std::vector<Ref<Picture>> pictures(50);
    for (Ref<Picture>& picture : pictures) picture = slowPicture();
    const Picture urgent(1, 1, [] { return Image(1, 1); });
    // The answer needs the pixels while the gate is still shut, so it can't come if this picture
    // waits behind the fifty.
    EXPECT_FALSE(urgent.isOpaque());
    pictures.clear();
    letWorkersGo();
    EXPECT_LT(decoded, 10);
}

TEST_F(TileTest, placesInTheAtlasNeverOverlapAndEmptyPagesGo) {
    const int pages = Atlas::instance().pageCount();
    std::mt19937 random(1);
    std::vector<Ref<Tile>> tiles(300);
    const auto boxOf = [](const Tile& tile) {
        // A margin of 0.9 on each side keeps two tiles of one page at least 1.8 pixels apart.
        return Rect{tile.x() - 0.9f, tile.y() - 0.9f, tile.width() + 1.8f, tile.height() + 1.8f};
    };
    for (int turn = 0; turn < 3000; ++turn) {
        const Ref<Tile> tile = make<Tile>(1 + random() % 320, 1 + random() % 500, nullptr);
        ASSERT_LE(boxOf(*tile).top(), tile->texture().height());
        for (const Ref<Tile>& other : tiles)
            ASSERT_FALSE(other && &other->texture() == &tile->texture() &&
                         boxOf(*other).intersects(boxOf(*tile)));
        tiles[random() % tiles.size()] = tile;
    }
    EXPECT_LE(Atlas::instance().pageCount(), pages + 12) << "they need six";
    tiles.clear();
    EXPECT_EQ(Atlas::instance().pageCount(), pages);
}

}  // namespace
