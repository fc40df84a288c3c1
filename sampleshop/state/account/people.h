#pragma once

namespace sampleshop {

class World;

void addPeople(World &world); // The customers of "data/people.json".

}
