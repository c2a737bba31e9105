// The map's picture, in tiles that are read beside the game. A coarse set lies below, so that nobody
// looks into a hole while the fine one is on its way; tiles that were long out of view are given back.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/Sprite.h"

/// One set of tiles: what there is, and which of them an area touches.
struct TileGrid {
    int columns, rows;
    Size tile;  // in pixels of the whole picture
    const char* file;
    int digits;   // of the number in the file's name
    size_t kept;  // how many may stay in memory beside those in view

    std::vector<int> touching(const Rect& area) const;
    Vec2 corner(int tile) const;  // its upper left one
    std::string path(int tile) const;
};
extern const TileGrid kFineTiles, kCoarseTiles;

class ChinaMapBg : public Node {
 public:
    ChinaMapBg();
    /// The area in view, in the picture's pixels.
    void show(const Rect& area, bool fine);
    void dropUnseen();  // while another view needs the memory
    size_t tileCount() const { return coarse_.tiles.size() + fine_.tiles.size(); }

 private:
    struct Tile {
        Ref<Sprite> sprite;  // none yet, or no such picture
        unsigned lastSeen = 0;
    };
    struct Set {
        const TileGrid& grid;
        Node* layer = nullptr;
        std::map<int, Tile> tiles;
    };
    void addMat();
    void showSet(Set& set, const std::vector<int>& wanted);
    bool covers(const Set& set) const;  // some of its tiles are wanted, and all of those are there
    void hideCovered();
    void load(Set& set, int number);

    Set coarse_{kCoarseTiles}, fine_{kFineTiles};
    Shapes* blank_ = nullptr;  // where the tiles will be
    unsigned now_ = 0;
};
