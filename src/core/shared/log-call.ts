type Method<Args extends unknown[], Result> = (...args: Args) => Result;

/** Writes a line to the console at each call of the method, with the label and the name of its class. */
export function LogCall(label: string) {
  return <Args extends unknown[], Result>(
    { constructor }: object,
    _name: string,
    descriptor: TypedPropertyDescriptor<Method<Args, Result>>,
  ): void => {
    const method = descriptor.value!;
    descriptor.value = function (this: unknown, ...args: Args): Result {
      console.info(`${label} called for ${constructor.name}`);
      return method.apply(this, args);
    };
  };
}
